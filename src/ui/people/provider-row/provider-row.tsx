import type { ReactNode } from 'react';
import { type Role, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { getTitledName } from '#/core/domain/users';
import type { PracticeRecord } from '#/core/records/practice';
import type { UserRecord } from '#/core/records/user';
import { toNumber } from '#/core/utils/values';
import { formatMoney } from '#/core/validation/formatters';
import type { StyleValue } from '#/framework/theme/style';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { IconButton, type IconButtonProps } from '#/ui/toolkit/buttons/icon-button/icon-button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { NAME_LINES } from '#/ui/toolkit/text/advanced-text/name-lines';
import { providerRowStyles } from './provider-row-styles';

export interface ProviderChoice extends PressRecord {
  provider: UserRecord;
  /** True for "Schedule", false for "See Now". */
  scheduled: boolean;
}

export interface ProviderInformation {
  provider: UserRecord;
  practice: PracticeRecord | undefined;
  providerName: string | null | undefined;
  specialty: string | null | undefined;
  practiceName: string | null | undefined;
  available: boolean;
  canSchedule: boolean;
  /** Whether the provider's price differs from the visit type's usual one. */
  hasPrice: boolean;
  price: string;
  hideAmount: boolean;
  hidePracticeName?: boolean;
  hideSpecialty?: boolean;
  hideWaitTime: boolean;
  /** In minutes. */
  providerWaitTime: number;
  estimatedTimeFormated: string;
  waiting?: boolean;
  index?: number;
}

export interface ProviderRowProps extends GenericRowProps {
  provider: UserRecord;
  hideCopayAmount?: boolean;
  hidePracticeName?: boolean;
  hideSpecialty?: boolean;
  /** Only handed on to `renderInformation`. */
  hideWaitTime: boolean;
  /** Takes the place of `onPress`. */
  onSelect?: (selection: { event: PressRecord; provider: UserRecord }) => unknown;
  /** With it, a provider who can be scheduled has the action "Schedule". */
  onScheduleVisit?: (choice: ProviderChoice) => unknown;
  /** With it, a provider who is available has the action "See Now". */
  onSeeNow?: (choice: ProviderChoice) => unknown;
  disableSchedule?: boolean;
  disableSeeNow?: boolean;
  /** A spinner stands in place of the actions and the children. */
  waiting?: boolean;
  renderInformation?: (information: ProviderInformation) => ReactNode;
  rightIcon?: IconProps['icon'] | null;
  rightIconStyle?: StyleValue;
  providerNameStyle?: StyleValue;
  practiceNameStyle?: StyleValue;
  specialtyStyle?: StyleValue;
  informationContainerStyle?: StyleValue;
}

function resolveOffer({ state, selectors }: ResolveArgs, provider: UserRecord) {
  const setting = (name: string, whose?: UserRecord) => selectors.getVisitTypePreference(state, name, 0, whose);
  const practiceHas = (name: string) => selectors.getPracticePreferenceValue(state, name, false);
  const usualCents = toNumber(setting('billing_default_price_cents'));
  const ownCents = toNumber(setting('billing_default_price_cents', provider));
  // With insurance the cash price says nothing of what the patient will pay.
  const takesInsurance =
    practiceHas('accept_supported_insurance') ||
    (practiceHas('accept_manual_insurance') && !selectors.getPreferenceValue(state, 'require_validated_insurance'));
  return {
    priceCents: ownCents === usualCents ? 0 : ownCents,
    hideAmount: Boolean(setting('hide_copay_amount', provider) || takesInsurance || ownCents === usualCents),
    providerWaitTime: toNumber(setting('timing_min_wait_time', provider)) + toNumber(provider.estimated_wait),
    practice: provider.primary_practice_id ? selectors.getPractice(state, provider.primary_practice_id) : undefined,
  };
}

/** A provider in a list, to choose as a whole or through "Schedule" and "See Now". */
export const ProviderRow = componentFactory(
  'ProviderRow',
  ({ Parent }) =>
    class ProviderRow extends Parent {
      declare readonly props: ProviderRowProps;
      static defaultProps = { hideWaitTime: true } satisfies Partial<ProviderRowProps>;
      override styleSheet = providerRowStyles;

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...resolveOffer(args, this.props.provider) };
      }

      override getRowRole(): Role {
        const { onSelect, onScheduleVisit, onSeeNow } = this.props;
        return onSelect && !onScheduleVisit && !onSeeNow ? 'button' : 'group';
      }

      override onPress(event: PressRecord): unknown {
        return this.props.onSelect?.call(this, { event, provider: this.props.provider });
      }

      onSchedule({ event }: PressRecord): unknown {
        return this.props.onScheduleVisit?.({ event, provider: this.props.provider, scheduled: true });
      }

      onSeeNow({ event }: PressRecord): unknown {
        return this.props.onSeeNow?.({ event, provider: this.props.provider, scheduled: false });
      }

      getInformation(): ProviderInformation {
        const { provider, hideCopayAmount, hidePracticeName, hideSpecialty, hideWaitTime, waiting, index } = this.props;
        const { practice, priceCents, hideAmount, providerWaitTime } = this.getState();
        const now = dayjs();
        return {
          provider,
          practice,
          providerName: getTitledName(provider),
          specialty: provider.specialty || practice?.kind,
          practiceName: practice?.name,
          available: Boolean(provider.is_available),
          canSchedule: Boolean(provider.is_scheduling_available),
          hasPrice: priceCents > 0,
          price: formatMoney(priceCents / 100),
          hideAmount: hideCopayAmount || hideAmount,
          hidePracticeName,
          hideSpecialty,
          hideWaitTime,
          providerWaitTime,
          estimatedTimeFormated: now.to(now.add(providerWaitTime, 'minute'), true),
          waiting,
          index,
        };
      }

      private renderLine(
        text: string | false | null | undefined,
        style: StyleValue,
        numberOfLines: number = this.styleProp('DETAIL_LINES'),
      ): ReactNode {
        return text ? (
          <AdvancedText numberOfLines={numberOfLines} style={style}>
            {text}
          </AdvancedText>
        ) : null;
      }

      renderInformation(information: ProviderInformation): ReactNode {
        const { providerName, specialty, practiceName, price, hasPrice, hideAmount } = information;
        const { hideSpecialty, hidePracticeName, providerNameStyle, specialtyStyle, practiceNameStyle } = this.props;
        return (
          <View style={this.style('informationContainer', this.props.informationContainerStyle)}>
            {this.renderLine(providerName, this.style('providerName', providerNameStyle), NAME_LINES)}
            {this.renderLine(!hideSpecialty && specialty, this.style('specialty', specialtyStyle))}
            {this.renderLine(!hidePracticeName && practiceName, this.style('practiceName', practiceNameStyle))}
            {this.renderLine(hasPrice && !hideAmount && price, this.style('price'))}
          </View>
        );
      }

      private renderAction(action: IconButtonProps): ReactNode {
        return (
          <IconButton
            {...action}
            aria-label={this.nameAction(action.caption ?? '', getTitledName(this.props.provider))}
            testID={`${action.eventID}${this.props.index ?? ''}`}
            size={this.styleProp('ICON_SIZE_XSMALL')}
            inactiveColor={this.styleProp(action.disabled ? 'GREY02_COLOR' : 'MAIN_COLOR')}
            style={this.style('action')}
            captionStyle={this.style('actionCaption')}
          />
        );
      }

      renderProviderActions({ available, canSchedule }: ProviderInformation): ReactNode {
        const { onScheduleVisit, onSeeNow, disableSchedule, disableSeeNow } = this.props;
        if (!onScheduleVisit && !onSeeNow) return null;
        return (
          <View style={this.style('actions')}>
            {canSchedule &&
              onScheduleVisit &&
              this.renderAction({
                eventID: 'scheduleVisit',
                icon: 'calendar-without-numbers',
                caption: this.langTerm('schedule'),
                disabled: disableSchedule,
                onPress: this.onSchedule,
              })}
            {available &&
              onSeeNow &&
              this.renderAction({
                eventID: 'seeNow',
                icon: 'physician',
                caption: this.langTerm('see_now'),
                disabled: disableSeeNow,
                onPress: this.onSeeNow,
              })}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { provider, waiting, rightIcon, rightIconStyle, renderInformation = this.renderInformation } = this.props;
        const information = this.getInformation();
        return super.render(
          <>
            <UserAvatar user={provider} size="small" wrapperStyle={this.style('avatar')} />
            {renderInformation(information)}
            {waiting ? (
              <LoadingSpinner size="small" containerStyle={this.style('spinner')} />
            ) : (
              this.renderProviderActions(information)
            )}
            {rightIcon && (
              <Icon
                icon={rightIcon}
                containerStyle={this.style('rightIconContainer')}
                style={this.style('rightIcon', rightIconStyle)}
              />
            )}
            {!waiting && this.getChildren(children)}
          </>,
        );
      }
    },
  GenericRow,
);
