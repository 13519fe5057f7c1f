/*
 * Lets a user settle a difference between the time zone of the device and that of the account. The
 * form offers a zone, preset to the device's, and a box to stop being asked. Keep and update both
 * end in updateTimezone, which runs a named action that saves through the API and then updates the
 * store, after which the page moves on with a toast. Keeping without the box ticked skips all of
 * that and just moves on.
 */
import type { ReactNode } from 'react';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { CheckBoxField } from '#/app/components/field/check-box/check-box-field';
import { SelectBoxField } from '#/app/components/field/select-box/select-box-field';
import { Form } from '#/app/components/form/form';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { PageHeader } from '#/app/components/page-header/page-header';
import { pageFactory } from '#/app/pages/page-factory';
import type { RouteRequest } from '#/core/component/navigation-services';
import type { ResolveArgs } from '#/core/component/store-binding';
import {
  getCurrentTimezone,
  getTZObjects,
  shouldFireTZDialogForUser,
  timezoneObjForUser,
} from '#/core/dates/time-zones';
import { isAdminUser, isSalesUser } from '#/core/domain/roles';
import type { EntryArgs } from '#/navigation/route-entry';
import type { UserRecord } from '#/store/records/user';
import { changeTimezonePageStyles } from './change-timezone-page-styles';

/**
 * The keys must equal the field names of the form in render, as getFormData is read through this
 * type.
 */
interface TimezoneChoice {
  currentLocationTimezone: string;
  /**
   * May be absent, so it is turned into a boolean before it is sent.
   */
  dontAskAgain?: boolean;
}

/**
 * Picks the step after this one by role first, then by visit. Sales users and admins get
 * undefined, so no route is named for them even if they have a current visit. Others go to the
 * visit flow, with reset, when a visit is there, and to the avatar page when not.
 */
function getNextRoute({ state, selectors }: EntryArgs): RouteRequest | undefined {
  const user = selectors.getCurrentUser(state);
  if (isSalesUser(user) || isAdminUser(user)) return undefined;
  return selectors.getCurrentVisit(state) ? { flow: 'visit', reset: true } : { page: 'UserAvatarPage' };
}

/** Asks somebody whose device is in another time zone than their account which of the two holds. */
export const ChangeTimezonePage = pageFactory(
  'ChangeTimezonePage',
  {
    styles: changeTimezonePageStyles,
    navigation: {
      enrollment: {
        area: 'personalInfo',
        sideMenuItem: false,
        hasSideMenu: false,
        next: getNextRoute,
        // Going back mounts the page whatever the zones are. Going forward it is mounted just when
        // shouldFireTZDialogForUser says so for the current user. Without the first test, a user
        // who has settled the matter might be unable to return to it.
        shouldMount: ({ direction, state, selectors }) =>
          direction === 'back' || shouldFireTZDialogForUser(selectors.getCurrentUser(state)),
      },
    },
  },
  ({ Parent }) =>
    class ChangeTimezonePage extends Parent {
      override resolveState(args: ResolveArgs) {
        // The page's methods read currentUser from state, so it has to be resolved here.
        return { ...super.resolveState(args), currentUser: args.selectors.getCurrentUser(args.state) };
      }

      /**
       * The work behind both named actions. The API call comes first: if it rejects, the dispatch
       * isn't reached and the store keeps the old zone.
       */
      async updateTimezoneBaseAction(user: UserRecord, newTimezoneName: string, dontAskAgain: boolean): Promise<void> {
        await this.ombrixAPI('updateUserTimezone', { user, newTimezoneName, dontAskAgain });
        const { actions, dispatch } = this.getStore();
        // Carries just the id and the changed zone, not the whole user.
        await dispatch(actions.updateUsers({ id: user.id, timezone: newTimezoneName }));
      }

      /**
       * Does the same as updateTimezoneAction. The two exist apart so that render can ask for the
       * waiting state of each and show it on the button that was pressed.
       */
      keepTimezoneAction(user: UserRecord, zoneName: string, dontAskAgain: boolean): Promise<void> {
        return this.updateTimezoneBaseAction(user, zoneName, dontAskAgain);
      }

      updateTimezoneAction(user: UserRecord, zoneName: string, dontAskAgain: boolean): Promise<void> {
        return this.updateTimezoneBaseAction(user, zoneName, dontAskAgain);
      }

      /**
       * Keeping needs no request unless the choice is to be remembered. Say the account is in zone
       * A and the device in B: with the box clear the page moves on and A stands as it is; with it
       * ticked, A is saved again together with dontAskAgain.
       */
      async keepDefaultTimezone(): Promise<void> {
        const { dontAskAgain } = await this.getFormData<TimezoneChoice>();
        await (dontAskAgain ? this.updateTimezone(true) : this.navigateNext());
      }

      onChangeTimezone(): Promise<void> {
        return this.updateTimezone(false);
      }

      /**
       * With keep, the zone saved is the account's own and the one selected in the form is
       * ignored. Otherwise it is the selected one, which need not be the device's, as the user can
       * pick another.
       */
      async updateTimezone(keep: boolean): Promise<void> {
        const user = this.getState('currentUser');
        const { currentLocationTimezone, dontAskAgain } = await this.getFormData<TimezoneChoice>();
        // Without a current user there is no account to save to, so neither the action nor the
        // navigation runs.
        if (!user) return;
        const forGood = Boolean(dontAskAgain);
        // The names match keepTimezoneAction and updateTimezoneAction without their suffix, and
        // isWaiting in render uses the same names. Rename them together.
        if (keep) await this.runNamedAction('keepTimezone', user, timezoneObjForUser(user).name, forGood);
        else await this.runNamedAction('updateTimezone', user, currentLocationTimezone, forGood);
        // Chosen by the box and not by the button, so keeping and updating share their messages.
        const message = this.langTerm(forGood ? 'time_zone_updated_for_good' : 'time_zone_updated');
        // Reached after the action has been awaited, so a rejected save shows no success toast and
        // leaves the page in place.
        await this.navigateNext({ toast: { type: 'success', message } });
      }

      override render(): ReactNode {
        const user = this.getState('currentUser');
        // True while either action runs. It disables both buttons, so a second choice can't be
        // sent during the first, while the waiting prop singles out the one at work.
        const isSaving = this.isWaiting('keepTimezone', 'updateTimezone');
        const header = this.getPageHeaderProps(
          {
            pageIcon: 'clock-detailed',
            pageTitle: this.langTerm('select_your_time_zone'),
            pageDescription: this.langTerm('time_zone_differs'),
          },
          this.props,
        );
        // The account's zone is shown as plain text and the device's is the starting value of the
        // select box. That box is required and can't be cleared, so updateTimezone has a name to
        // send. Its options show the label but give the name as value, which is what the API and
        // the store receive.
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            <AdvancedText style={this.style('label')}>{this.langTerm('default_time_zone')}</AdvancedText>
            <AdvancedText style={this.style('defaultZone')}>{timezoneObjForUser(user).label}</AdvancedText>
            <Form ref={this.setFormReference}>
              <SelectBoxField
                field="currentLocationTimezone"
                caption={this.langTerm('new_time_zone')}
                options={this.memoize(getTZObjects, user)}
                displayField="label"
                valueField="name"
                value={getCurrentTimezone().name}
                validate="required"
                canClear={false}
              />
              <CheckBoxField
                field="dontAskAgain"
                eventID="dontAskAgain"
                caption={this.langTerm('remember_tz_and_make_default')}
              />
            </Form>
            <NavigationButtons>
              <Button
                eventID="keepDefaultTimezone"
                theme="white"
                caption={this.langTerm('keep')}
                disabled={isSaving}
                waiting={this.isWaiting('keepTimezone')}
                onPress={this.keepDefaultTimezone}
              />
              <Button
                eventID="changeTimezone"
                theme="white"
                caption={this.langTerm('update')}
                disabled={isSaving}
                waiting={this.isWaiting('updateTimezone')}
                onPress={this.onChangeTimezone}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
