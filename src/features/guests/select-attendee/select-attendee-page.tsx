import type { ReactNode } from 'react';
import { View } from 'react-native';
import { isRefusal } from '#/api/api-error';
import type { SchedulableUser } from '#/api/routes/user-search-routes';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { isSameID } from '#/core/domain/ids';
import { VISIT_STATES } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { lastOf } from '#/core/utils/lists';
import { escapeValidatorValue } from '#/core/validation/specification';
import { AutoCompleteField } from '#/ui/fields/auto-complete/auto-complete-field';
import { Form } from '#/ui/fields/form/form';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { AttendeeAutoCompleteField } from '../attendee-auto-complete-field/attendee-auto-complete-field';
import type { NewAttendee } from '../attendee-auto-complete-field/attendee-text';

interface Choice {
  provider: UserRecord;
  patient: SchedulableUser | NewAttendee;
}

const selectAttendeePageStyles = ombrixStyleFactory((theme) => ({
  header: { height: 110, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 40 },
  headerText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XXLARGE, textAlign: 'center' },
}));

/** The server's day of birth comes as the moment of local midnight, which in UTC can lie on the day before. */
const withLocalBirthday = (user: SchedulableUser): SchedulableUser =>
  user.dob ? { ...user, dob: dayjs(user.dob).format('YYYY-MM-DD') } : user;

/** A provider names somebody, and starts a visit with them on the spot. */
export const QuickVisitProviderSelectAttendeePage = pageFactory(
  'QuickVisitProviderSelectAttendeePage',
  {
    styles: selectAttendeePageStyles,
    navigation: {
      createQuickVisit: { area: 'quickVisit', title: { term: 'quick_visit' }, firstInFlow: true, openTo: 'staff' },
    },
  },
  ({ Parent }) =>
    class QuickVisitProviderSelectAttendeePage extends Parent {
      /** A request went unanswered: its visit may be open, and the guest may have the link. */
      private mayBeOpen = false;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ patients: SchedulableUser[] }>({ patients: [] }),
          currentUser: args.selectors.getCurrentUser(args.state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(this.loadPatients);
      }

      /** Without the list, somebody new can still be typed. */
      async loadPatients(): Promise<void> {
        this.setState({ patients: await this.runDataAction('getScheduableUsers') });
      }

      async getScheduableUsersAction(): Promise<SchedulableUser[]> {
        return ((await this.ombrixAPI('getScheduableUsers', {})) ?? []).map(withLocalBirthday);
      }

      async createQuickVisitAction(provider: Choice['provider'], patient: Choice['patient']): Promise<void> {
        if (this.mayBeOpen && (await this.enterOpenVisit(provider, patient))) return;
        const request = this.ombrixAPI('createQuickVisit', { provider, patient });
        const { visit_id, physician_id, ...visit } = await request.catch((error: unknown) => {
          this.mayBeOpen = !isRefusal(error);
          throw error;
        });
        // Whoever has gone on meanwhile may be in another patient's call, which needs the session's visit.
        if (this.hasBeenLeft()) return;
        const { existing, new: typed } = visit.dynamic_data?.attendees ?? {};
        const attendee = lastOf(existing) ?? lastOf(typed);
        const { dispatch, actions, multiDispatchUpdate } = this.getStore();
        void dispatch(actions.resetSessionVisit());
        await multiDispatchUpdate({
          data: {
            session: { visit: { patientID: attendee?.id ?? null, providerID: physician_id, visitID: visit_id } },
            visits: [{ ...visit, id: visit_id, kind: 'quick', state: VISIT_STATES.PENDING }],
          },
        });
      }

      /** False when the server has none with that person. */
      private async enterOpenVisit(provider: Choice['provider'], patient: Choice['patient']): Promise<boolean> {
        const data = await this.ombrixAPI('getVisits', { page: -1, providerID: provider.id });
        const isMeant = ({ id, email }: UserRecord) =>
          patient.id ? isSameID(id, patient.id) : email?.toLowerCase() === patient.email?.toLowerCase();
        const people = data.users.filter(isMeant);
        const open = data.visits.find(
          ({ kind, patient_id }) => kind === 'quick' && people.some(({ id }) => isSameID(id, patient_id)),
        );
        if (!open) return false;
        await this.getStore().multiDispatchUpdate({ data });
        await this.loadVisitIntoSession(open, { isWanted: () => !this.hasBeenLeft() });
        return true;
      }

      async onStartVisit(): Promise<void> {
        const { provider, patient } = await this.getFormData<Choice>();
        if (this.isWaiting()) return;
        await this.runDataAction('createQuickVisit', provider, patient);
        if (!this.hasBeenLeft()) await this.navigateTo({ flow: 'visit', reset: true });
      }

      override render(): ReactNode {
        const { currentUser, patients } = this.getState();
        const isWaiting = this.isWaiting();
        const message = escapeValidatorValue(this.langTerm('attendee_name_or_patient_required'));
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('header')}>
              <AdvancedText style={this.style('headerText')}>
                {this.langTerm('quick_visit_fill_out_to_start')}
              </AdvancedText>
            </View>
            <Form ref={this.setFormReference}>
              <AutoCompleteField
                field="provider"
                testID="provider"
                caption={this.langTerm('selected_provider')}
                displayField="full_name"
                value={currentUser}
                validate="required"
                disabled
              />
              <AttendeeAutoCompleteField
                field="patient"
                testID="attendee"
                caption={this.langTerm('attendee_name')}
                options={patients}
                validate={`required(message:${message}),typeof(types:object,message:${message})`}
              />
            </Form>
            <NavigationButtons vertical>
              <Button
                eventID="startVisit"
                caption={this.langTerm('start_visit')}
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.onStartVisit}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
