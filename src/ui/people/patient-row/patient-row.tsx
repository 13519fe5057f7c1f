import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import type { StyleValue } from '#/framework/theme/style';
import { PatientRowBase, type PatientRowBaseProps } from '#/ui/people/patient-row-base/patient-row-base';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { patientRowStyles } from './patient-row-styles';

export interface PatientRowProps extends PatientRowBaseProps {
  /** Takes the place of `onPress`, and is called for a `disabled` row too. */
  onSelect?: (selection: { event: PressRecord; patient: UserRecord }) => unknown;
  /** Shown only where there is an `onSelect`. */
  rightIcon?: IconProps['icon'] | null;
  rightIconStyle?: StyleValue;
  hideControls?: boolean;
}

/** A patient to choose. */
export const PatientRow = componentFactory(
  'PatientRow',
  ({ Parent }) =>
    class PatientRow extends Parent {
      declare readonly props: PatientRowProps;
      override styleSheet = patientRowStyles;

      override getRowRole(): Role {
        return this.props.onSelect ? 'button' : 'group';
      }

      override ignoresPresses(): boolean {
        return false;
      }

      override onPress(event: PressRecord): unknown {
        return this.props.onSelect?.call(this, { event, patient: this.props.patient });
      }

      override renderControls(): ReactNode {
        const { hideControls, onSelect, rightIcon, rightIconStyle } = this.props;
        if (hideControls || !onSelect || !rightIcon) return null;
        return (
          <View style={this.style('controlsContainer')}>
            <Icon
              icon={rightIcon}
              containerStyle={this.style('iconContainer')}
              style={this.style('icon', rightIconStyle)}
            />
          </View>
        );
      }
    },
  PatientRowBase,
);
