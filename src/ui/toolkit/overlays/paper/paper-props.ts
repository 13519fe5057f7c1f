import type { ReactElement } from 'react';
import type { LayoutRectangle, View, ViewProps } from 'react-native';
import type { ComponentProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import type { TransitionChild } from '#/ui/toolkit/overlays/transition-group/transition-child';
import type { AnchorPosition, PaperPosition } from './paper-position';

export type Measurable = Pick<View, 'measureInWindow'>;

/** A view, or a component that keeps its outermost view as the reference `_rootView`. */
export type Anchor = Measurable | { getReference(name: '_rootView'): unknown };

/** The overlay's question whether a paper should close: because another arrives ("add"), or because all are to. */
export interface CloseRequest {
  action: 'add' | 'close';
  child: PaperElement;
  childProps: PaperElementProps;
  /** The paper that arrives. */
  actionChild?: PaperElement;
}

/** Where an anchored paper lies, and what that was worked out from. */
export interface Placement {
  anchorLayout: LayoutRectangle;
  targetLayout: LayoutRectangle;
  position: PaperPosition;
}

export interface PaperProps extends ComponentProps {
  /** Without an anchor the paper's own `style` places it in the layer, and its `zIndex` among the others. */
  anchor?: Anchor | null;
  anchorPosition?: AnchorPosition;
  /** A further style, once the paper has been placed against its anchor: for example the anchor's width. */
  calculateStyle?: (placement: Placement & { anchor: Anchor }) => StyleValue;
  visible?: boolean;
  /** Puts the screens and the papers under it out of reach of screen readers and keyboards. */
  isModal?: boolean;
  /** Whether to close when all are asked to; true unless given. */
  autoClose?: boolean;
  /** Of the papers of one group only the latest stays open. */
  popupGroup?: string;
  /** Replaces the rules of `autoClose` and `popupGroup`. A true answer closes the paper. */
  onShouldClose?: (request: CloseRequest) => unknown;
  pointerEvents?: ViewProps['pointerEvents'];
  onPositionUpdated?: (update: { position: PaperPosition }) => unknown;
  onEntering?(child: TransitionChild): unknown;
  onMounted?(child: TransitionChild): unknown;
  onEntered?(child: TransitionChild): unknown;
  onLeaving?(child: TransitionChild): unknown;
  onLeft?(child: TransitionChild): unknown;
}

export interface PaperElementProps extends PaperProps {
  id: string;
  position?: PaperPosition;
  /** A modal paper lies above this one. */
  isCovered?: boolean;
  onLayout?: ViewProps['onLayout'];
  onPressOutside?: () => void;
}

/** What a paper hands to the overlay. */
export type PaperElement = ReactElement<PaperElementProps>;

/** What a paper asks of the overlay above it. */
export interface PaperContext {
  addChild(element: PaperElement): void;
  updateChild(element: PaperElement): void;
  removeChild(element: PaperElement): void;
  closeAnchored(): void;
  getLayerView(): Measurable | null;
}

/** A paper that is not ready is unseen, and no request closes it. */
export function isPaperReady({ visible, anchor, position }: PaperElementProps): boolean {
  return visible !== false && !(anchor && !position);
}
