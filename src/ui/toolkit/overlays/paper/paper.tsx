import type { ReactNode } from 'react';
import type { LayoutChangeEvent, LayoutRectangle } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { QVContext } from '#/framework/component/host';
import { placePaper } from './paper-position';
import type { Anchor, CloseRequest, Measurable, PaperElement, PaperProps, Placement } from './paper-props';
import { PaperView } from './paper-view';

export type { CloseRequest, PaperProps };

function isMeasurable(view: unknown): view is Measurable {
  return typeof view === 'object' && view !== null && 'measureInWindow' in view;
}

function getAnchorView(anchor: Anchor | null | undefined): Measurable | undefined {
  const view = anchor && 'getReference' in anchor ? anchor.getReference('_rootView') : anchor;
  return isMeasurable(view) ? view : undefined;
}

/** Draws its children in the overlay's layer, above the screens. Where there is no overlay it draws them in place. */
export const Paper = componentFactory(
  'Paper',
  ({ Parent }) =>
    class Paper extends Parent {
      declare readonly props: PaperProps;
      private registered: PaperElement | undefined;
      private layout: LayoutRectangle | undefined;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ placement?: Placement }>({ placement: undefined }) };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.register();
      }

      override componentUpdated(): void {
        super.componentUpdated();
        this.register();
        this.updatePosition();
      }

      override componentUnmounting(): void {
        if (this.registered) this.context._qvPaperContext?.removeChild(this.registered);
        super.componentUnmounting();
      }

      onShouldClose(request: CloseRequest): unknown {
        const { onShouldClose, autoClose = true, popupGroup } = this.props;
        if (onShouldClose) return onShouldClose(request);
        if (request.action === 'close') return autoClose;
        return Boolean(popupGroup) && request.actionChild?.props.popupGroup === popupGroup;
      }

      onLayout(event: LayoutChangeEvent): void {
        this.layout = event.nativeEvent.layout;
        this.updatePosition();
      }

      /** Arrives once and is then updated in place: each arrival asks the other papers to close. */
      private register(): void {
        const overlay = this.context._qvPaperContext;
        if (!overlay) return;
        const previous = this.registered;
        const element = this.createElement();
        this.registered = element;
        if (previous?.key === element.key) {
          overlay.updateChild(element);
          return;
        }
        if (previous) overlay.removeChild(previous);
        overlay.addChild(element);
      }

      private updatePosition(): void {
        const { layout } = this;
        const anchor = getAnchorView(this.props.anchor);
        if (!layout || !anchor) return;
        this.context._qvPaperContext?.getLayerView()?.measureInWindow((left, top, roomWidth, roomHeight) =>
          anchor.measureInWindow((x, y, width, height) => {
            const room = { width: roomWidth, height: roomHeight };
            const anchorLayout = { x: x - left, y: y - top, width, height };
            const position = placePaper(anchorLayout, layout, room, this.props.anchorPosition);
            this.setPlacement({ anchorLayout, targetLayout: layout, position });
          }),
        );
      }

      private setPlacement(placement: Placement): void {
        // Every drawing measures again, so an unchanged placement must not draw.
        if (!this.canUpdateState() || JSON.stringify(placement) === JSON.stringify(this.getState('placement'))) return;
        this.setState({ placement });
        this.props.onPositionUpdated?.({ position: placement.position });
      }

      private createElement(): PaperElement {
        const { id = this.getComponentID(), anchor, style, calculateStyle } = this.props;
        const placement = this.getState('placement');
        return (
          <PaperView
            {...this.props}
            key={id}
            id={id}
            position={placement?.position}
            style={[style, anchor && placement && calculateStyle?.({ ...placement, anchor })]}
            onShouldClose={this.onShouldClose}
            onLayout={this.onLayout}
            onPressOutside={this.context._qvPaperContext?.closeAnchored}
          >
            {/* The content keeps the page, form and modal stack of the place where it was written. */}
            <QVContext value={this.context}>{this.props.children}</QVContext>
          </PaperView>
        );
      }

      override render(): ReactNode {
        return this.context._qvPaperContext ? null : this.createElement();
      }
    },
);
