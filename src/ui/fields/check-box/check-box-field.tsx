import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { getComponentTestID } from '#/core/utils/test-id';
import { TickField, type TickFieldProps } from '#/ui/fields/tick/tick-field';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { checkBoxFieldStyles } from './check-box-styles';

export interface CheckBoxFieldProps extends TickFieldProps {
  /** The name of its changes in analytics. */
  eventID?: string;
}

/** A square box that holds true or false. Children stand in place of the caption. */
export const CheckBoxField = componentFactory(
  'CheckBoxField',
  ({ Parent }) =>
    class CheckBoxField extends Parent {
      declare readonly props: CheckBoxFieldProps;
      override styleSheet = checkBoxFieldStyles;

      override onChange(value: unknown, event?: unknown): unknown {
        const action = value === true ? 'selected' : 'deselected';
        this.triggerAnalyticsEvent({ action, actionTarget: this.props.eventID, targetType: 'checkbox' });
        return super.onChange(value, event);
      }

      override render(): ReactNode {
        return super.render(
          this.renderTick({
            role: 'checkbox',
            testID: getComponentTestID('checkbox', this.props),
            mark: <Icon icon="check" size={this.styleProp('CHECKBOX_ICON_SIZE')} style={this.getPartStyle('mark')} />,
            captionStyle: this.props.captionStyle,
          }),
        );
      }
    },
  TickField,
);
