import type { ReactNode } from 'react';
import type { AccessibilityProps, GestureResponderEvent, Role } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { GeneratedStyleName } from '#/component/style-names';
import type { ComponentFlags } from '#/framework/component/flagged-component';
import type { StyleValue } from '#/framework/theme/style';
import {
  getTouchableHostProps,
  type PressRecord,
  Touchable,
  type TouchableHostProps,
} from '#/ui/toolkit/buttons/touchable/touchable';
import { genericRowStyles } from './generic-row-styles';

export interface GenericRowProps extends ComponentProps, TouchableHostProps {
  disabled?: boolean;
  selected?: boolean;
  /** The name of its presses in analytics; without one they are not recorded. */
  eventID?: string;
  /** The row's position, for its test id. */
  index?: number;
  activeOpacity?: number;
  onPress?(press: PressRecord): unknown;
}

export interface RowRenderArgs {
  children?: ReactNode;
  flags: ComponentFlags;
  styleNames: GeneratedStyleName[];
  extraStyle?: StyleValue;
}

/** The touchable row that the rows of all lists extend. */
export const GenericRow = componentFactory(
  'GenericRow',
  ({ Parent }) =>
    class GenericRow extends Parent {
      declare readonly props: GenericRowProps;
      override styleSheet = genericRowStyles;

      /** A row that holds buttons must answer "group": a button inside a button is out of a screen reader's reach. */
      getRowRole(): Role {
        return this.props.onPress ? 'button' : 'group';
      }

      getRowAccessibility(): AccessibilityProps {
        const role = this.props.role ?? this.getRowRole();
        return { role, accessible: role !== 'group', 'aria-selected': this.isComponentFlag('selected') || undefined };
      }

      /** What a screen reader calls a button of the row: "Start" alone wouldn't say for whom. */
      nameAction(caption: string, subject: string | null | undefined): string {
        return subject ? `${caption}: ${subject}` : caption;
      }

      ignoresPresses(): boolean {
        return Boolean(this.props.disabled);
      }

      onRowPress(event: GestureResponderEvent): void {
        this.runHandler(() => this.onPress({ event }));
      }

      onPress(press: PressRecord): unknown {
        const { disabled, eventID } = this.props;
        if (disabled) return undefined;
        if (eventID) this.triggerAnalyticsEvent({ action: 'selected', actionTarget: eventID, targetType: 'button' });
        press.event?.stopPropagation?.();
        return this.props.onPress?.call(this, press);
      }

      renderRow({ children, styleNames, extraStyle }: RowRenderArgs): ReactNode {
        const { disabled, index, style, testID, activeOpacity = this.styleProp('DEFAULT_ACTIVE_OPACITY') } = this.props;
        return (
          <Touchable
            {...this.getRowAccessibility()}
            {...getTouchableHostProps(this.props)}
            testID={testID ?? `rowClick${index ?? ''}`}
            activeOpacity={disabled ? 1 : activeOpacity}
            disabled={this.ignoresPresses()}
            style={this.style(styleNames, extraStyle, style)}
            onPress={this.onRowPress}
          >
            {children}
          </Touchable>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const flags = this.getComponentFlagsAsObject();
        const styleNames = this.generateStyleNames(null, 'rowContainer', flags);
        return this.renderRow({ children: this.getChildren(children), flags, styleNames });
      }
    },
);
