import type { ReactElement, ReactNode } from 'react';
import { Text, View, type ViewProps } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { get } from '#/core/utils/records';
import type { StyleValue } from '#/framework/theme/style';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { Slate, type SlateProps } from '#/ui/toolkit/layout/slate/slate';
import { ModalLayer } from '#/ui/toolkit/overlays/modal-manager/modal-layer';
import { askHandler, type CloseOutcome, DISMISSAL, type ModalHandler, type ModalResult, REMOVAL } from './modal-result';
import { modalStyles } from './modal-styles';

/** Not in the sheet, which may be what failed. */
const FAILURE_BOX = { margin: 24, backgroundColor: '#FFFFFF' } as const;
const FAILURE_BUTTON = { padding: 16, textAlign: 'center', color: '#333333', fontWeight: 'bold' } as const;

export interface ModalProps extends SlateProps {
  /** Hears every close, and a removal without one. */
  onClose?: ModalHandler;
  /** False keeps the modal when the overlay asks its layers to close. */
  autoClose?: boolean;
  /** Somebody waits for the answer: whatever else opens lies beneath. */
  staysOnTop?: boolean;
  /** Places the modal in its layer; it is centred otherwise. */
  calculateParentContainerStyle?: (modal: ReactElement) => StyleValue;
  /** False lifts the limits on the box's size. */
  defaultSizeConstraints?: boolean;
  hasBorder?: boolean;
  /** Draws the box in place, inside its owner. */
  inline?: boolean;
  /** "content-area" is inline and covers the owner. */
  layoutMode?: 'default' | 'sidebar-avoiding' | 'content-area';
  /** For the box, after `style`. */
  modalStyle?: StyleValue;
  /** What a screen reader calls a modal that has no title. */
  'aria-label'?: string;
}

/** The base of every modal: its box, and the way it closes. Open one with `pushModal`. */
export const Modal = componentFactory(
  'Modal',
  ({ Parent }) =>
    class Modal extends Parent {
      declare readonly props: ModalProps;
      override styleSheet = modalStyles;
      /** A close is under way or done, or the modal has been removed. */
      _closing = false;

      override resolveProps(props: this['props']): this['props'] {
        const resolved = super.resolveProps(props);
        return resolved.layoutMode === 'content-area' ? { ...resolved, inline: true } : resolved;
      }

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ visible: true }) };
      }

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), currentMasterLayoutContext: 'modal' };
      }

      override componentUnmounting(): void {
        if (!this._closing) {
          this._closing = true;
          void askHandler(this, this.props.onClose, { ...REMOVAL });
        }
        super.componentUnmounting();
      }

      /** Asks the handler that `eventName` names, then `onClose`; either may refuse. One close runs at a time. */
      async close<Request extends ModalResult>(request?: Request): CloseOutcome {
        if (this._closing) return false;
        this._closing = true;
        for (const eventName of new Set([request?.eventName || 'onClose', 'onClose'])) {
          if ((await askHandler(this, get(this.props, eventName), { ...request, eventName, modal: this })) === false) {
            this._closing = !this.canUpdateState();
            return false;
          }
        }
        this.setState({ visible: false });
        return undefined;
      }

      /** The role and the name of the box. */
      getDialogAttributes(): ViewProps {
        return { role: 'dialog', 'aria-label': this.props['aria-label'] };
      }

      renderModal(children?: ReactNode): ReactNode {
        const { defaultSizeConstraints, hasBorder, inline, layoutMode, style, modalStyle, testID } = this.props;
        return (
          <View
            {...this.getDialogAttributes()}
            aria-modal={!inline}
            testID={testID}
            pointerEvents="auto"
            style={this.style(
              defaultSizeConstraints !== false && 'defaultConstraints',
              hasBorder !== false && 'containerBorder',
              'container',
              style,
              layoutMode === 'content-area' && 'contentArea',
              modalStyle,
            )}
          >
            {this.getChildren(children)}
          </View>
        );
      }

      /** The layer covers the whole app, so the notice needs a way out. */
      override renderFailure(): ReactNode {
        if (this.props.inline || !this.context.inModalLayer) return super.renderFailure();
        return (
          <View style={FAILURE_BOX}>
            {super.renderFailure()}
            <Touchable testID="failedModalClose" onPress={() => this.runHandler(() => this.close(DISMISSAL))}>
              <Text style={FAILURE_BUTTON}>{this.langTerm('close')}</Text>
            </Touchable>
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const isVisible = this.getState('visible');
        if (this.props.inline) return isVisible && this.renderModal(children);
        // The last modal of a stack is drawn until its layer has faded.
        if (this.context.inModalLayer) return this.renderModal(children);
        return isVisible && <ModalLayer>{this.renderModal(children)}</ModalLayer>;
      }
    },
  Slate,
);
