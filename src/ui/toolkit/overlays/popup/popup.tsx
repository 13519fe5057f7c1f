import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { Style, StyleValue } from '#/framework/theme/style';
import { Paper, type PaperProps } from '#/ui/toolkit/overlays/paper/paper';
import type { PaperPosition } from '#/ui/toolkit/overlays/paper/paper-position';
import { getArrow } from './popup-arrow';
import { popupStyles } from './popup-styles';

export interface PopupProps extends Omit<PaperProps, 'visible'> {
  /** Draws an arrow towards the anchor; true unless given. */
  hasArrow?: boolean;
  /** Draws the popup in place instead of floating. */
  inline?: boolean;
  arrowStyle?: StyleValue;
  /** For the body; `style` is for the container of body and arrow. */
  internalContainerStyle?: StyleValue;
}

/** A box that floats beside its anchor. It stays unseen until it has been placed. */
export const Popup = componentFactory(
  'Popup',
  ({ Parent }) =>
    class Popup extends Parent {
      declare readonly props: PopupProps;
      static defaultProps = { hasArrow: true, autoClose: true } satisfies Partial<PopupProps>;
      override styleSheet = popupStyles;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ quadrant?: PaperPosition['quadrant'] }>({ quadrant: undefined }),
        };
      }

      onPositionUpdated(update: { position: PaperPosition }): void {
        this.props.onPositionUpdated?.(update);
        this.setState({ quadrant: update.position.quadrant });
      }

      getArrowStyle(color: Style['backgroundColor']): Style | undefined {
        const quadrant = this.getState('quadrant');
        const arrow = this.props.hasArrow && quadrant && getArrow(quadrant.values);
        if (!arrow) return undefined;
        return this.style('arrow', arrow.place, arrow.direction, { [arrow.border]: color }, this.props.arrowStyle);
      }

      renderContent(children: ReactNode): ReactNode {
        const { hasArrow, inline, style, internalContainerStyle } = this.props;
        const quadrant = this.getState('quadrant');
        const sides = quadrant ? [quadrant.x, quadrant.y] : [];
        const namesOf = (part: string) => [
          this.generateStyleNames(null, part, sides),
          hasArrow && this.generateStyleNames(null, `${part}WithArrow`, sides),
        ];
        const bodyStyle = this.style(
          namesOf('internalContainer'),
          !inline && 'internalContainerFloating',
          internalContainerStyle,
        );
        const arrowStyle = this.getArrowStyle(bodyStyle.backgroundColor);

        return (
          <View style={this.style(namesOf('container'), style)}>
            <View style={bodyStyle}>{children}</View>
            {arrowStyle && <View style={arrowStyle} />}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const content = this.renderContent(this.getChildren(children));
        if (this.props.inline) return content;
        const { style: _style, ...paperProps } = this.props;
        return (
          <Paper
            {...this.safePassProps(paperProps)}
            visible={Boolean(this.getState('quadrant'))}
            onPositionUpdated={this.onPositionUpdated}
          >
            {content}
          </Paper>
        );
      }
    },
);
