import type { ReactNode } from 'react';
import type { RouteRequest } from '#/component/navigation-services';
import type { ResolveArgs } from '#/component/store-binding';
import {
  getCurrentTimezone,
  getTZObjects,
  shouldFireTZDialogForUser,
  timezoneObjForUser,
} from '#/core/dates/time-zones';
import { isAdminUser, isSalesUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import type { EntryArgs } from '#/navigation/route-entry';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { Form } from '#/ui/fields/form/form';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { changeTimezonePageStyles } from './change-timezone-page-styles';

interface TimezoneChoice {
  currentLocationTimezone: string;
  dontAskAgain?: boolean;
}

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
        shouldMount: ({ state, selectors }) => shouldFireTZDialogForUser(selectors.getCurrentUser(state)),
      },
    },
  },
  ({ Parent }) =>
    class ChangeTimezonePage extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), currentUser: args.selectors.getCurrentUser(args.state) };
      }

      async updateTimezoneBaseAction(user: UserRecord, newTimezoneName: string, dontAskAgain: boolean): Promise<void> {
        await this.ombrixAPI('updateUserTimezone', { user, newTimezoneName, dontAskAgain });
        const { actions, dispatch } = this.getStore();
        // The override keeps the page away from somebody who goes back and forth.
        const choice = { timezone: newTimezoneName, ...(dontAskAgain && { timezone_override: newTimezoneName }) };
        await dispatch(actions.updateUsers({ id: user.id, ...choice }));
      }

      keepTimezoneAction(user: UserRecord, zoneName: string, dontAskAgain: boolean): Promise<void> {
        return this.updateTimezoneBaseAction(user, zoneName, dontAskAgain);
      }

      updateTimezoneAction(user: UserRecord, zoneName: string, dontAskAgain: boolean): Promise<void> {
        return this.updateTimezoneBaseAction(user, zoneName, dontAskAgain);
      }

      async keepDefaultTimezone(): Promise<void> {
        const { dontAskAgain } = await this.getFormData<TimezoneChoice>();
        await (dontAskAgain ? this.updateTimezone(true) : this.navigateNext());
      }

      onChangeTimezone(): Promise<void> {
        return this.updateTimezone(false);
      }

      async updateTimezone(keep: boolean): Promise<void> {
        const user = this.getState('currentUser');
        const { currentLocationTimezone, dontAskAgain } = await this.getFormData<TimezoneChoice>();
        if (!user) return;
        const forGood = Boolean(dontAskAgain);
        if (keep) await this.runNamedAction('keepTimezone', user, timezoneObjForUser(user).name, forGood);
        else await this.runNamedAction('updateTimezone', user, currentLocationTimezone, forGood);
        const message = this.langTerm(forGood ? 'time_zone_updated_for_good' : 'time_zone_updated');
        await this.navigateNext({ toast: { type: 'success', message } });
      }

      override render(): ReactNode {
        const user = this.getState('currentUser');
        const isSaving = this.isWaiting('keepTimezone', 'updateTimezone');
        const header = this.getPageHeaderProps(
          {
            pageIcon: 'clock-detailed',
            pageTitle: this.langTerm('select_your_time_zone'),
            pageDescription: this.langTerm('time_zone_differs'),
          },
          this.props,
        );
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
