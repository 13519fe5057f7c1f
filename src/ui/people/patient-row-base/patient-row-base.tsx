import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { writeDate } from '#/core/dates/written-dates';
import { describeGenderAndAge, toBirthday } from '#/core/domain/age';
import { isDependentUser } from '#/core/domain/roles';
import { getTitledName } from '#/core/domain/users';
import type { UserRecord } from '#/core/records/user';
import type { Locale } from '#/locales/terms';
import { InsuranceValidationStatus } from '#/ui/people/insurance-validation-status/insurance-validation-status';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { patientRowBaseStyles } from './patient-row-base-styles';

export interface PatientRowBaseProps extends GenericRowProps {
  patient: UserRecord;
  hideAvatar?: boolean;
  hideGenderAge?: boolean;
  /** While hidden, the address stands in for a name that is incomplete. */
  hideEmailAddress: boolean;
  hideDOB: boolean;
  hideInsuranceStatus: boolean;
  hideDependent: boolean;
}

type Line = 'patientName' | 'genderAge' | 'email' | 'dob' | 'dependent';

function describePatient(patient: UserRecord, locale: Locale) {
  const born = toBirthday(patient.dob);
  return {
    name: getTitledName(patient),
    email: isDependentUser(patient) ? patient.creator?.email : patient.email,
    genderAge: describeGenderAndAge(patient, locale),
    dob: born.isValid() ? writeDate(locale, born, 'numericDay') : undefined,
  };
}

/** A row that sums up a patient. A derived row fills the centre panel and the controls. */
export const PatientRowBase = componentFactory(
  'PatientRowBase',
  ({ Parent }) =>
    class PatientRowBase extends Parent {
      declare readonly props: PatientRowBaseProps;
      static defaultProps = {
        hideEmailAddress: true,
        hideDOB: true,
        hideInsuranceStatus: true,
        hideDependent: true,
      } satisfies Partial<PatientRowBaseProps>;
      override styleSheet = patientRowBaseStyles;

      renderInsuranceStatus(): ReactNode {
        return <InsuranceValidationStatus user={this.props.patient} />;
      }

      renderCenterPanel(): ReactNode {
        return null;
      }

      renderControls(): ReactNode {
        return null;
      }

      private renderLine(line: Line, text: string | null | undefined): ReactNode {
        return text ? (
          <AdvancedText
            numberOfLines={line === 'patientName' ? NAME_LINES : this.styleProp('DETAIL_LINES')}
            style={this.style(line)}
          >
            {text}
          </AdvancedText>
        ) : null;
      }

      override render(): ReactNode {
        const { patient, hideAvatar, hideGenderAge, hideEmailAddress, hideDOB, hideInsuranceStatus, hideDependent } =
          this.props;
        const { name, email, genderAge, dob } = this.memoize(describePatient, patient, this.getCurrentLocale());
        const isDependent = isDependentUser(patient);
        const goesByEmail = hideEmailAddress && !(patient.first_name && patient.last_name);
        return super.render(
          <>
            {!hideAvatar && (
              <UserAvatar
                user={patient}
                size="small"
                icon={isDependent ? 'multiple-users' : undefined}
                wrapperStyle={this.style('avatar')}
              />
            )}
            <View style={this.style('rowVerticalContainer', hideAvatar && 'withoutAvatar')}>
              {this.renderLine('patientName', (goesByEmail && email) || name)}
              {!hideGenderAge && this.renderLine('genderAge', genderAge)}
              {!hideEmailAddress && this.renderLine('email', email)}
              {!hideDOB && this.renderLine('dob', dob)}
              {!hideInsuranceStatus && this.renderInsuranceStatus()}
              {!hideDependent && isDependent && this.renderLine('dependent', this.langTerm('dependent'))}
            </View>
            <View style={this.style('rowEnd')}>
              {this.renderCenterPanel()}
              {this.renderControls()}
            </View>
          </>,
        );
      }
    },
  GenericRow,
);
