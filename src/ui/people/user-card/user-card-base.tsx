import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { describeGenderAndAge } from '#/core/domain/age';
import { isDependentUser } from '#/core/domain/roles';
import { getTitledName, getUserPhoneNumber } from '#/core/domain/users';
import type { UserRecord } from '#/core/records/user';
import type { Style, StyleValue } from '#/framework/theme/style';
import { InsuranceValidationStatus } from '#/ui/people/insurance-validation-status/insurance-validation-status';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { userCardBaseStyles } from './user-card-base-styles';

export type UserCardSize = 'small' | 'medium' | 'large';
export type UserCardField = 'genderAge' | 'insurance' | 'specialty' | 'email' | 'phone';
export type CardUser = Partial<UserRecord> | null | undefined;

export interface UserCardBaseProps extends BaseProps {
  size: UserCardSize;
  hiddenFields: readonly UserCardField[];
  avatarContainerStyle?: StyleValue;
  /** A last line. */
  extraInfo?: ReactNode | (() => ReactNode);
}

/** The lines that `UserCard` and `SelectableUserCard` show of a person. */
export const UserCardBase = componentFactory(
  'UserCardBase',
  ({ Parent }) =>
    class UserCardBase extends Parent {
      declare readonly props: UserCardBaseProps;
      override styleSheet = userCardBaseStyles;

      isHidden(field: UserCardField): boolean {
        return this.props.hiddenFields.includes(field);
      }

      /** A part's entry together with that of the card's size. */
      sizedStyle(part: string, extra?: StyleValue): Style {
        return this.style(this.generateStyleNames(this.props.size, part), extra);
      }

      renderLine(text: ReactNode, style: Style = this.sizedStyle('text'), numberOfLines = 1): ReactNode {
        if (!text || typeof text === 'object') return text || null;
        return (
          <AdvancedText numberOfLines={numberOfLines} style={style}>
            {text}
          </AdvancedText>
        );
      }

      renderInsuranceStatus(patient: CardUser): ReactNode {
        return <InsuranceValidationStatus user={patient} />;
      }

      renderPatientInfo(patient: CardUser): ReactNode {
        const genderAge = describeGenderAndAge(patient, this.getCurrentLocale());
        return (
          <>
            {!this.isHidden('genderAge') && this.renderLine(genderAge)}
            {!this.isHidden('insurance') && this.renderInsuranceStatus(patient)}
          </>
        );
      }

      renderProviderInfo(provider: CardUser): ReactNode {
        return !this.isHidden('specialty') && this.renderLine(provider?.specialty);
      }

      private renderContactInfo(user: CardUser): ReactNode {
        if (isDependentUser(user)) {
          const italic = this.sizedStyle('text', this.style('italicText'));
          return (
            <>
              {this.renderLine(this.langTerm('dependent_of'), italic)}
              {this.renderLine(user?.creator?.full_name, italic)}
            </>
          );
        }
        return (
          <>
            {!this.isHidden('email') && this.renderLine(user?.email)}
            {!this.isHidden('phone') && this.renderLine(getUserPhoneNumber(user))}
          </>
        );
      }

      renderLines(user: CardUser, details: ReactNode): ReactNode {
        const { extraInfo } = this.props;
        return (
          <>
            {this.renderLine(getTitledName(user), this.sizedStyle('name'), NAME_LINES)}
            {details}
            {this.renderContactInfo(user)}
            {this.renderLine(typeof extraInfo === 'function' ? extraInfo() : extraInfo)}
          </>
        );
      }
    },
);
