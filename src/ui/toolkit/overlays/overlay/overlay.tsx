import { cloneElement, createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { ResolveArgs } from '#/component/store-binding';
import { flattenStyle, type StyleValue } from '#/framework/theme/style';
import { Coverable } from '#/ui/toolkit/layout/coverable/coverable';
import {
  type CloseRequest,
  isPaperReady,
  type Measurable,
  type PaperContext,
  type PaperElement,
  type PaperElementProps,
} from '#/ui/toolkit/overlays/paper/paper-props';
import type { AnimatedStyle, TransitionChild } from '#/ui/toolkit/overlays/transition-group/transition-child';
import { TransitionGroup } from '#/ui/toolkit/overlays/transition-group/transition-group';
import { overlayStyles } from './overlay-styles';

export interface OverlayProps extends ComponentProps {
  containerStyle?: StyleValue;
}

type LayerChild = TransitionChild<PaperElementProps>;

const LETS_TOUCHES_THROUGH = { pointerEvents: 'box-none' } as const;

/** Each tells the paper's own handler of that name. None answers, so no paper can hold the layer back. */
const TRANSITION_FORWARDERS = Object.fromEntries(
  (['onEntering', 'onMounted', 'onEntered', 'onLeaving', 'onLeft'] as const).map((name) => [
    name,
    (child: LayerChild) => void child.element.props[name]?.(child),
  ]),
);

/** The papers that stay: those spared, those not ready, and those that answer no. */
function requestClose(
  papers: PaperElement[],
  isSpared: (paper: PaperElement) => boolean,
  request: Pick<CloseRequest, 'action' | 'actionChild'>,
): PaperElement[] {
  return papers.filter((child) => {
    if (!isPaperReady(child.props) || isSpared(child)) return true;
    return !child.props.onShouldClose?.({ ...request, child, childProps: child.props });
  });
}

const getZIndex = ({ props }: PaperElement) => flattenStyle(props.style).zIndex ?? 0;

/** Marks the papers that lie under the modal one: those that came before it and don't raise themselves above it. */
function markCovered(papers: PaperElement[], modal: PaperElement): PaperElement[] {
  return papers.map((paper, index) =>
    index < papers.indexOf(modal) && getZIndex(paper) <= getZIndex(modal)
      ? cloneElement(paper, { isCovered: true })
      : paper,
  );
}

/** Shows its children, and above them the layer in which every `Paper` inside it floats. */
export const Overlay = componentFactory(
  'Overlay',
  ({ Parent }) =>
    class Overlay extends Parent implements PaperContext {
      declare readonly props: OverlayProps;
      override styleSheet = overlayStyles;
      private readonly layer = createRef<View>();

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState<{ papers: PaperElement[] }>({ papers: [] }) };
      }

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), _qvPaperContext: this };
      }

      getLayerView(): Measurable | null {
        return this.layer.current;
      }

      /** Shows the paper, in the place of one with its id if there is one, and asks the others whether to close. */
      addChild(element: PaperElement): void {
        const held = this.getState('papers');
        const papers = held.some(({ key }) => key === element.key) ? this.replace(element) : [...held, element];
        const request = { action: 'add', actionChild: element } as const;
        this.setState({ papers: requestClose(papers, (paper) => paper === element, request) });
      }

      /** A paper that was closed stays closed. */
      updateChild(element: PaperElement): void {
        this.setState({ papers: this.replace(element) });
      }

      removeChild(element: PaperElement): void {
        this.setState({ papers: this.getState('papers').filter(({ key }) => key !== element.key) });
      }

      closeAll(): void {
        this.setState({ papers: requestClose(this.getState('papers'), () => false, { action: 'close' }) });
      }

      /** For a press beside a popup, which must not take the modal under it along. */
      closeAnchored(): void {
        const papers = requestClose(this.getState('papers'), ({ props }) => !props.anchor, { action: 'close' });
        this.setState({ papers });
      }

      private replace(element: PaperElement): PaperElement[] {
        return this.getState('papers').map((paper) => (paper.key === element.key ? element : paper));
      }

      onAnimationStyle({ element, animation }: LayerChild): AnimatedStyle {
        return [this.style('childContainer'), { opacity: animation, zIndex: getZIndex(element) }];
      }

      override render(children?: ReactNode): ReactNode {
        const papers = this.getState('papers');
        const modal = papers.findLast(({ props }) => props.isModal && isPaperReady(props));
        return (
          <View style={this.style('internalContainer', this.props.containerStyle)} testID={this.props.testID}>
            <Coverable isCovered={Boolean(modal)} style={this.style('screens')}>
              {this.getChildren(children)}
            </Coverable>
            <TransitionGroup
              {...LETS_TOUCHES_THROUGH}
              {...TRANSITION_FORWARDERS}
              style={this.style('overlay')}
              childProps={LETS_TOUCHES_THROUGH}
              rootViewRef={this.layer}
              onAnimationStyle={this.onAnimationStyle}
            >
              {modal ? markCovered(papers, modal) : papers}
            </TransitionGroup>
          </View>
        );
      }
    },
);
