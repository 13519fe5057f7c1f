import { Fragment, isValidElement, type ReactNode } from 'react';
import { ScrollView, View, type ViewProps } from 'react-native';
import type { Verbiage } from '#/component/client-text';
import { componentFactory } from '#/component/component-factory';
import type { CallbackName } from '#/framework/component/types';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { LayoutContainer } from '#/ui/toolkit/layout/layout-container/layout-container';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { wrapBareText } from '#/ui/toolkit/text/advanced-text/bare-text';
import { Modal } from '../modal/modal';
import type { CloseOutcome, ModalResult } from '../modal/modal-result';
import { groupIntoRows, isElement } from './button-rows';
import type { DialogButton, DialogButtons, GenericModalProps } from './dialog-types';
import { genericModalStyles } from './generic-modal-styles';

/** A dialog of title bar, content and rows of buttons. A derived one mostly overrides `getButtons` and `getContent`. */
export const GenericModal = componentFactory(
  'GenericModal',
  ({ Parent }) =>
    class GenericModal extends Parent {
      declare readonly props: GenericModalProps;
      static resolvableProps = ['title', 'message', 'buttonVerticalSpacing', 'buttonHorizontalSpacing'] as const;
      override styleSheet = genericModalStyles;

      /** Closes with a result, asking the named handler first: `onPress: (press) => this.resolve('onJoin', 1, press)`. */
      resolve<Props>(
        this: { props: Props },
        eventName: CallbackName<NoInfer<Props>> | undefined,
        result: number,
        extra?: ModalResult,
      ): CloseOutcome;
      resolve(eventName: string | undefined, result: number, extra?: ModalResult): CloseOutcome {
        return this.close({ ...extra, eventName, result });
      }

      onCloseButtonPress(press?: ModalResult): CloseOutcome {
        return this.close({ ...press, eventName: this.props.closeButtonEventName, result: -1 });
      }

      /** The button itself ignores further presses until this has settled, and hears of a failure. */
      private async runButton(button: DialogButton, buttonIndex: number, event: unknown): Promise<void> {
        if (this._closing) return;
        const press = { event, button, buttonIndex };
        if ((await button.onPress?.call(this, { ...press, modal: this })) !== false) await this.close(press);
      }

      /** The dialog's own buttons. Where it has some, each override replaces fields of the button in its position. */
      getButtons(..._overrides: (DialogButton | null | undefined)[]): DialogButtons {
        return [];
      }

      getTitle(title: Verbiage = this.props.title): ReactNode {
        const text = this.formatVerbiageProp(title);
        if (!text || isValidElement(text)) return text || null;
        return (
          <AdvancedText role="heading" style={this.style('titleBarTitleText')}>
            {text}
          </AdvancedText>
        );
      }

      /** The given content, else the dialog's children, else its message. */
      getContent(content?: ReactNode): ReactNode {
        const children = content ?? this.props.children;
        const chosen =
          typeof children === 'function' ? children.call(this, { ref: this, refProps: this.props }) : children;
        return chosen || this.renderMessage();
      }

      override getDialogAttributes(): ViewProps {
        const { title, message } = this.props;
        const attributes = super.getDialogAttributes();
        const name = attributes['aria-label'] ?? this.formatVerbiageProp(title || message);
        if (typeof name === 'string') return { ...attributes, 'aria-label': name };
        return { ...attributes, 'aria-labelledby': `${this.getComponentID()}-${title ? 'title' : 'content'}` };
      }

      renderMessage(message: Verbiage = this.props.message): ReactNode {
        const text = this.formatVerbiageProp(message);
        if (!text) return null;
        return <AdvancedText style={this.style('contentText', this.props.contextTextStyle)}>{text}</AdvancedText>;
      }

      renderTitleBar(): ReactNode {
        const { icon, iconStyle, iconContainerStyle, closeButton } = this.props;
        return (
          <View style={this.style('titleBar')}>
            <View id={`${this.getComponentID()}-title`} style={this.style('titleBarTitle')}>
              {icon ? (
                <Icon
                  icon={icon}
                  style={this.style('titleBarTitleIcon', iconStyle)}
                  containerStyle={this.style('titleBarTitleIconContainer', iconContainerStyle)}
                />
              ) : null}
              {this.getTitle()}
            </View>
            {closeButton !== false && this.renderCloseButton()}
          </View>
        );
      }

      renderCloseButton(children?: ReactNode): ReactNode {
        const { closeButtonProps, closeButtonStyle, closeButtonContainerStyle, closeButtonIconStyle } = this.props;
        return (
          <Button
            theme="white"
            testID="genericModalClose"
            aria-label={this.langTerm('close')}
            hitSlop={this.styleProp('DEFAULT_HIT_SLOP')}
            {...closeButtonProps}
            onPress={this.onCloseButtonPress}
            style={this.style('closeButton', closeButtonStyle)}
            internalContainerStyle={this.style('closeButtonInternalContainer', closeButtonContainerStyle)}
          >
            {children ?? <Icon icon="close" style={this.style('closeButtonIcon', closeButtonIconStyle)} />}
          </Button>
        );
      }

      renderContent(content: ReactNode): ReactNode {
        const { allowScrolling, scrollViewProps, contentContainerStyle } = this.props;
        return (
          <View id={`${this.getComponentID()}-content`} style={this.style('contentContainer', contentContainerStyle)}>
            {allowScrolling === false ? (
              <View style={this.style({ flexShrink: 1 }, 'contentScrollContainer')}>{content}</View>
            ) : (
              <ScrollView
                keyboardShouldPersistTaps="handled"
                {...scrollViewProps}
                style={this.style('contentScrollView')}
                contentContainerStyle={this.style('contentScrollContainer')}
              >
                {content}
              </ScrollView>
            )}
          </View>
        );
      }

      renderButton(button: DialogButton, buttonIndex: number): ReactNode {
        const { key, group: _group, onShouldShow, ...fields } = button;
        if (onShouldShow && !onShouldShow.call(this, { button, buttonIndex })) return null;
        const { buttonProps, buttonStyle, buttonCaptionStyle, buttonInternalContainerStyle } = this.props;
        return (
          <Button
            // Not by its caption: one that changes during a press must not free the button.
            key={key ?? `${buttonIndex}${button.testID ?? ''}`}
            {...buttonProps}
            {...fields}
            theme={button.theme ?? buttonProps?.theme ?? (button.type === 'link' ? 'default' : 'white')}
            style={this.style('button', buttonStyle, button.style)}
            captionStyle={this.style('buttonCaption', buttonCaptionStyle, button.captionStyle)}
            internalContainerStyle={this.style(
              'buttonInternalContainer',
              buttonInternalContainerStyle,
              button.internalContainerStyle,
            )}
            onPress={({ event }) => this.runButton(button, buttonIndex, event)}
          />
        );
      }

      renderButtons(): ReactNode {
        const { props } = this;
        const { buttons = this.getButtons() } = props;
        const list = typeof buttons === 'function' ? buttons.call(this, this.getButtons(), this) : buttons;
        const rows = groupIntoRows(list || []);
        if (rows.length === 0) return null;
        return (
          <LayoutContainer
            spacing={props.buttonVerticalSpacing ?? this.styleProp('MODAL_BUTTON_VERTICAL_SPACING')}
            {...props.buttonGroupContainerProps}
            direction="vertical"
            style={this.style('buttonGroupContainer', props.buttonGroupContainerStyle)}
            spacerStyle={this.style('buttonGroupContainerSpacer', props.buttonGroupContainerSpacerStyle)}
          >
            {rows.map(([group, row]) => (
              <LayoutContainer
                key={group}
                spacing={props.buttonHorizontalSpacing ?? this.styleProp('MODAL_BUTTON_HORIZONTAL_SPACING')}
                {...props.buttonContainerProps}
                direction="horizontal"
                style={this.style('buttonContainer', props.buttonContainerStyle)}
                spacerStyle={this.style('buttonContainerSpacer', props.buttonContainerSpacerStyle)}
              >
                {row.map((entry, index) =>
                  isElement(entry) ? (
                    <Fragment key={entry.key ?? index}>{entry}</Fragment>
                  ) : (
                    this.renderButton(entry, index)
                  ),
                )}
              </LayoutContainer>
            ))}
          </LayoutContainer>
        );
      }

      override render(content?: ReactNode): ReactNode {
        return super.render(
          <>
            {this.renderTitleBar()}
            {this.renderContent(wrapBareText(this.getContent(content), this.style('contentText')))}
            {this.renderButtons()}
          </>,
        );
      }
    },
  Modal,
);
