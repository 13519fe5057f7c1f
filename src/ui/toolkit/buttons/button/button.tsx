import type { ReactNode } from 'react';
import { type GestureResponderEvent, Text, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { Focusable } from '#/component/focusable';
import type { ResolveArgs } from '#/component/store-binding';
import { isPromise } from '#/core/utils/promises';
import { getComponentTestID } from '#/core/utils/test-id';
import type { Style } from '#/framework/theme/style';
import { getTouchableHostProps, Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { getIconLabel } from '#/ui/toolkit/pictures/icon/icon-label';
import { wrapBareText } from '#/ui/toolkit/text/advanced-text/bare-text';
import type { ButtonProps, ButtonRenderRecord, ButtonTheme } from './button-props';
import { buttonStyles } from './button-styles';
import { captionToEventID } from './caption-event-id';

export type { ButtonProps, ButtonRenderRecord, ButtonTheme };

const OUTLINED_THEMES = ['white', 'cancel', 'error'];
/** The only feedback of a touch is the fading. A disabled button is dimmed whatever its theme. */
const FLAGS_WITHOUT_LOOK = ['hovered', 'pressed', 'disabled'];

/** The push button: an optional icon on either side of a caption. It runs one press at a time. */
export const Button = componentFactory(
  'Button',
  ({ Parent }) =>
    class Button extends Parent {
      declare readonly props: ButtonProps;
      override styleSheet = buttonStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ awaitingClick: false }) };
      }

      getEventID(): string {
        const caption = this.formatVerbiageProp(this.props.caption);
        const text = typeof caption === 'string' || typeof caption === 'number' ? String(caption) : '';
        return this.props.eventID || this.props.testID || captionToEventID(text);
      }

      getRequestedTheme(): ButtonTheme {
        return this.props.theme || (this.props.isAside ? 'white' : 'default');
      }

      getSpinnerTheme(): string {
        return OUTLINED_THEMES.includes(this.getRequestedTheme()) ? 'default' : 'contrast';
      }

      isBusy(): boolean {
        return Boolean(this.props.waiting || this.getState('awaitingClick'));
      }

      /** A derived button passes on what else its `onPress` callback is to be told. */
      onPressHandler(event?: GestureResponderEvent, extra?: object): unknown {
        return this.props.onPress?.call(this, { event, ...extra });
      }

      /** Answers what the callback answers, or fails as it does. */
      async onPress(event?: GestureResponderEvent): Promise<unknown> {
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: this.getEventID(), targetType: 'button' });
        this.triggerUserInteraction();
        event?.stopPropagation?.();
        if (this.props.disabled || this.getState('awaitingClick')) return undefined;

        this.setState({ awaitingClick: true });
        try {
          const result = this.onPressHandler(event);
          // Waiting for a plain answer would flash the spinner.
          return isPromise(result) ? await result : result;
        } finally {
          this.setState({ awaitingClick: false });
        }
      }

      onTouchablePress(event: GestureResponderEvent): void {
        this.runHandler(() => this.onPress(event));
      }

      onPressStart(event: GestureResponderEvent): void {
        this.runHandler(() => this.callProvidedCallback('onPressStart', { event }));
      }

      onPressEnd(event: GestureResponderEvent): void {
        this.runHandler(() => this.callProvidedCallback('onPressEnd', { event }));
      }

      getPartStyle({ theme, flags }: ButtonRenderRecord, ...parts: string[]): Style {
        return this.style(parts.map((part) => this.generateStyleNames(theme, part, flags)));
      }

      renderIcon(record: ButtonRenderRecord, side: 'left' | 'right'): ReactNode {
        const icon = record[`${side}Icon`];
        if (!icon) return null;
        const { props } = this;
        return (
          <Icon
            icon={icon}
            style={this.style(
              this.getPartStyle(record, 'icon', `${side}Icon`),
              this.getLinkStyle(record),
              props.captionStyle,
              record.extraIconStyle,
              props.iconStyle,
              props[`${side}IconStyle`],
            )}
            containerStyle={this.style(
              this.getPartStyle(record, 'iconContainer', `${side}IconContainer`),
              record.extraIconContainerStyle,
              props.iconContainerStyle,
              props[`${side}IconContainerStyle`],
            )}
          />
        );
      }

      /** The colour of a link's caption and icons; those of a filled button would be white on white. */
      getLinkStyle(record: ButtonRenderRecord): Style | undefined {
        return this.props.type === 'link' ? this.getPartStyle(record, 'linkCaption') : undefined;
      }

      /** Left icon, caption, right icon and the record's children. While waiting they keep their place, unseen. */
      renderDefaultContent(given: ButtonRenderRecord): ReactNode {
        const showsSpinner = this.isBusy() && !this.props.disableWaiting;
        const hidden = showsSpinner ? this.style('hiddenCaption') : undefined;
        const record = { ...given, extraIconStyle: [given.extraIconStyle, hidden] };
        const captionStyle = this.style(
          this.getPartStyle(record, 'caption'),
          this.getLinkStyle(record),
          record.extraCaptionStyle,
          this.props.captionStyle,
        );
        const color = typeof captionStyle.color === 'string' ? captionStyle.color : undefined;

        return (
          <>
            {this.renderIcon(record, 'left')}
            {record.caption !== '' && <Text style={[captionStyle, hidden]}>{record.caption}</Text>}
            {this.renderIcon(record, 'right')}
            {showsSpinner ? (
              <View style={this.style('waitingSpinnerContainer')} aria-hidden testID="button-spinner">
                <LoadingSpinner size="tiny" theme={this.getSpinnerTheme()} color={color} />
              </View>
            ) : (
              record.children
            )}
          </>
        );
      }

      renderContent(record: ButtonRenderRecord): ReactNode {
        if (record.children) return record.children;
        const { children } = this.props;
        if (typeof children === 'function') return children(record, this);
        return children
          ? wrapBareText(children, this.getPartStyle(record, 'caption'))
          : this.renderDefaultContent(record);
      }

      renderInternalContainer(record: ButtonRenderRecord): ReactNode {
        const style = this.style(
          this.getPartStyle(record, 'internalContainer'),
          this.props.type === 'link' && 'linkInternalContainer',
          record.internalContainerExtraStyle,
          this.props.internalContainerStyle,
        );
        return <View style={style}>{this.renderContent(record)}</View>;
      }

      renderContainer(record: ButtonRenderRecord): ReactNode {
        const { activeOpacity, disabled, style, tooltip, accessibilityLabel, children } = this.props;
        const iconLabel = children
          ? undefined
          : getIconLabel(this.getCurrentLocale(), record.leftIcon ?? record.rightIcon);
        return (
          <Touchable
            aria-label={accessibilityLabel ?? (record.caption === '' ? (tooltip ?? iconLabel) : undefined)}
            aria-busy={this.isBusy()}
            {...getTouchableHostProps(this.props)}
            ref={this.captureReference('_rootView')}
            testID={getComponentTestID('button', this.props)}
            activeOpacity={activeOpacity ?? this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            disabled={disabled}
            style={this.style(
              this.getPartStyle(record, 'container'),
              record.containerExtraStyle,
              // One that is at work shows its spinner.
              disabled && !this.isBusy() && 'unavailable',
              style,
            )}
            onPress={this.onTouchablePress}
            onPressIn={this.onPressStart}
            onPressOut={this.onPressEnd}
          >
            {this.renderInternalContainer(record)}
          </Touchable>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { leftIcon, rightIcon } = this.props;
        const caption = this.formatVerbiageProp(this.props.caption) ?? '';
        const flags: string[] = this.getComponentFlagsAsArray().filter((flag) => !FLAGS_WITHOUT_LOOK.includes(flag));
        if (caption !== '') flags.push('withCaption');
        return this.renderContainer({ children, theme: this.getRequestedTheme(), flags, caption, leftIcon, rightIcon });
      }
    },
  { mixins: [Focusable] },
);
