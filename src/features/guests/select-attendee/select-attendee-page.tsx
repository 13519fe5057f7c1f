import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { SchedulableUser } from '#/api/routes/user-search-routes';
import type { ResolveArgs } from '#/component/store-binding';
import { dayjs } from '#/core/dates/dayjs';
import { isSameID } from '#/core/domain/ids';
import { VISIT_STATES } from '#/core/domain/visit-states';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { lastOf } from '#/core/utils/lists';
import { escapeValidatorValue } from '#/core/validation/specification';
import type { StoreDataPayload } from '#/store/data-store';
import { write } from '#/store/write';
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

/** One that an earlier try has opened. The guest may have the link already. */
interface OpenVisit {
  visit: VisitRecord;
  data: StoreDataPayload;
}

type Identity = Pick<Partial<UserRecord>, 'id' | 'email'>;

const QUICK_VISIT = 'quick visit';

const selectAttendeePageStyles = ombrixStyleFactory((theme) => ({
  header: { minHeight: 110, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 40 },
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
      createQuickVisit: { area: 'quickVisit', title: { term: 'quick_visit' }, firstInFlow: true, openTo: 'providers' },
    },
  },
  ({ Parent }) =>
    class QuickVisitProviderSelectAttendeePage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ patients: SchedulableUser[] }>({ patients: [] }),
          currentUser: args.selectors.getCurrentUser(args.state),
          isStarting: args.selectors.isBeingWritten(args.state, QUICK_VISIT),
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

      async createQuickVisitAction(provider: UserRecord, patient: Choice['patient']): Promise<void> {
        const isMeant = ({ id, email }: Identity) =>
          patient.id ? isSameID(id, patient.id) : email?.toLowerCase() === patient.email?.toLowerCase();
        await write<OpenVisit | undefined>(this, {
          subject: QUICK_VISIT,
          item: { id: patient.id || patient.email?.toLowerCase(), name: patient.full_name },
          former: this.getStore(({ state, selectors }) => selectors.getVisits(state)),
          send: async (open) => {
            await (open ? this.enterOpenVisit(open) : this.openVisit(provider, patient));
            return open;
          },
          find: async ({ isNew }) => {
            const data = await this.ombrixAPI('getVisits', { page: -1, providerID: provider.id });
            const people = data.users.filter(isMeant);
            const visit = data.visits.find(
              (one) =>
                one.kind === 'quick' && isNew(one) && people.some((person) => isSameID(person.id, one.patient_id)),
            );
            return visit && { visit, data };
          },
        });
      }

      private async openVisit(provider: UserRecord, patient: Choice['patient']): Promise<void> {
        const { visit_id, physician_id, ...visit } = await this.ombrixAPI('createQuickVisit', { provider, patient });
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

      private async enterOpenVisit({ visit, data }: OpenVisit): Promise<void> {
        if (this.hasBeenLeft()) return;
        await this.getStore().multiDispatchUpdate({ data });
        await this.loadVisitIntoSession(visit, { isWanted: () => !this.hasBeenLeft() });
      }

      async onStartVisit(): Promise<void> {
        const { provider, patient } = await this.getFormData<Choice>();
        if (this.isWaiting()) return;
        await this.runDataAction('createQuickVisit', provider, patient);
        await this.navigateTo({ flow: 'visit', reset: true });
      }

      override render(): ReactNode {
        const { currentUser, patients, isStarting } = this.getState();
        const isWaiting = this.isWaiting() || isStarting;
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
