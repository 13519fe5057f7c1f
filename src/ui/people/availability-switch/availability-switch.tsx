import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isWithoutAnswer } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { toAvailability } from '#/core/domain/availability';
import type { ID } from '#/core/records/id';
import {
  type KnobRecord,
  SwitchField,
  type SwitchFieldProps,
  type SwitchRecord,
} from '#/ui/fields/switch/switch-field';
import { UserAvatar } from '#/ui/people/user-avatar/user-avatar';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { availabilitySwitchStyles } from './availability-switch-styles';

export interface AvailabilitySwitchProps extends SwitchFieldProps {
  /** The user's picture is the knob. Goes with the theme "header". */
  showAvatar?: boolean;
  /** Names the state inside the track of that variant. */
  showCaption?: boolean;
}

/** Puts the signed-in provider on call or takes them off. */
export const AvailabilitySwitch = componentFactory(
  'AvailabilitySwitch',
  ({ Parent }) =>
    class AvailabilitySwitch extends Parent {
      declare readonly props: AvailabilitySwitchProps;
      static defaultProps = {
        eventID: 'onCall',
        testID: 'availabilityToggle',
      } satisfies Partial<AvailabilitySwitchProps>;
      override styleSheet = availabilitySwitchStyles;

      override resolveProps(props: this['props']): this['props'] {
        return { ...super.resolveProps(props), tooltip: props.tooltip ?? this.langTerm('on_call_title') };
      }

      override resolveState(args: ResolveArgs) {
        const currentUser = args.selectors.getCurrentUser(args.state);
        return {
          ...super.resolveState(args),
          currentUser,
          isAvailable: Boolean(currentUser?.available_last_confirmed_at),
        };
      }

      onStateUpdated_isAvailable(isAvailable: boolean): void {
        this.value(isAvailable);
      }

      /** Two requests under way could reach the server in either order. */
      override isLocked(): boolean {
        return super.isLocked() || this.isWaiting('toggleAvailability');
      }

      override onChange(value: unknown, event?: unknown): unknown {
        const user = this.getState('currentUser');
        if (user) {
          this.runNamedAction('toggleAvailability', user.id, Boolean(value)).catch(() =>
            this.value(this.getState('isAvailable')),
          );
        }
        return super.onChange(value, event);
      }

      async toggleAvailabilityAction(userID: ID, available: boolean): Promise<void> {
        await this.ombrixAPI('toggleProviderAvailability', { userID, available }).catch(async (error: unknown) => {
          if (!isWithoutAnswer(error)) throw error;
          // Whoever is told to try again would undo what the server has done without an answer.
          const { data } = await this.ombrixAPI('getProvidersBulk', { providerIDs: [userID] });
          const me = data.users?.find(({ id }) => id === userID);
          if (!me || Boolean(me.available_last_confirmed_at) !== available) throw error;
        });
        // The store is what the switch falls back to, so it must hold what the server does.
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          if (!selectors.getStoredUser(state, userID)) return undefined;
          return dispatch(actions.updateUsers({ id: userID, ...toAvailability(available) }));
        });
      }

      override getKnobSize(record: SwitchRecord): number {
        return this.props.showAvatar ? this.styleProp('DEFAULT_AVATAR_SIZE_SMALL') : super.getKnobSize(record);
      }

      override renderKnob(record: KnobRecord): ReactNode {
        if (!this.props.showAvatar) return super.renderKnob(record);
        return <UserAvatar user={this.getState('currentUser')} size="small" />;
      }

      override _renderCaption({ checked }: SwitchRecord): ReactNode {
        if (!this.props.showAvatar || !this.props.showCaption) return null;
        const left = checked ? 0 : this.styleProp('DEFAULT_AVATAR_SIZE_SMALL');
        return (
          <View style={this.style('trackCaptionContainer', { left })}>
            <AdvancedText numberOfLines={1} style={this.style('trackCaption')}>
              {this.langTerm(checked ? 'on_call' : 'unavailable')}
            </AdvancedText>
          </View>
        );
      }
    },
  SwitchField,
);
