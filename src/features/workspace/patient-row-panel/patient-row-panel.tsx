import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import { PatientRowBase, type PatientRowBaseProps } from '#/ui/people/patient-row-base/patient-row-base';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { patientRowPanelStyles } from './patient-row-panel-styles';

export interface PatientPress extends PressRecord {
  patient: UserRecord;
}

export interface PatientRowPanelProps extends PatientRowBaseProps {
  onSelect?: (press: PatientPress) => unknown;
}

/** A patient of the practice, and whether they have completed their profile. */
export const PatientRowPanel = componentFactory(
  'PatientRowPanel',
  ({ Parent }) =>
    class PatientRowPanel extends Parent {
      declare readonly props: PatientRowPanelProps;
      override styleSheet = patientRowPanelStyles;

      override getRowRole(): Role {
        return 'button';
      }

      override ignoresPresses(): boolean {
        return false;
      }

      override onPress(press: PressRecord): unknown {
        return this.callProvidedCallback('onSelect', { ...press, patient: this.props.patient });
      }

      override renderCenterPanel(): ReactNode {
        const status = this.props.patient.profile_valid ? 'registered' : 'pending';
        return <AdvancedText style={this.style(`${status}Status`)}>{this.langTerm(status)}</AdvancedText>;
      }

      override renderControls(): ReactNode {
        return (
          <View style={this.style('controls')}>
            <Icon icon="chevron-right" style={this.style('icon')} />
          </View>
        );
      }
    },
  PatientRowBase,
);
