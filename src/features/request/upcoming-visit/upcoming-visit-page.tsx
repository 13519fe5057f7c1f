import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Events } from '#/component/events';
import type { ResolveArgs } from '#/component/store-binding';
import { isVisitActiveOrPending, isVisitImpending } from '#/core/domain/visit-states';
import type { VisitRecord } from '#/core/records/visit';
import { reloadFamilyVisits } from '#/push/family-visits';
import { fetchUnlisted } from '#/push/visit-event';
import { sortByTime } from '#/store/toolkit/by-time';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceRowArgs, LoadRequest } from '#/ui/toolkit/lists/data-source/data-source-types';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { cancelVisit } from '#/ui/visits/cancel-visit';
import { RequestVisitButton, type RequestVisitPress } from '#/ui/visits/request-visit-button/request-visit-button';
import { askAbout } from '#/ui/visits/visit-question';
import { VisitRow, type VisitRowPress } from '#/ui/visits/visit-row/visit-row';
import { enterUpcomingVisits, loadPatientVisits } from './upcoming-visit-entry';
import { upcomingVisitPageStyles } from './upcoming-visit-page-styles';

const nextFirst = (visits: VisitRecord[]) => sortByTime(visits, 'scheduled_at', 'earliest');

/** The patient's home: the family's booked visits, and the way to request another. */
export const UpcomingVisitPage = pageFactory(
  'UpcomingVisitPage',
  {
    styles: upcomingVisitPageStyles,
    mixins: [DataSource<VisitRecord>, Events],
    navigation: {
      patientHome: {
        pageType: 'patient-home',
        area: 'selectPatient',
        title: { term: 'upcoming_visits' },
        firstInFlow: true,
        next: { flow: 'requestVisit' },
        sideMenuItem: ({ isPatient }) => isPatient && { icon: 'calendar-upcoming', order: 40 },
        willMount: enterUpcomingVisits,
      },
    },
  },
  ({ Parent }) =>
    class UpcomingVisitPage extends Parent {
      static defaultProps = { disableSceneScrolling: true };

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          currentUser: selectors.getCurrentUser(state),
          pendingVisit: selectors.getPendingSubmissionVisit(state),
          openVisits: selectors.getOpenFamilyVisits(state),
          loadFailed: state.ui.upcomingVisitsFailed,
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.on('cameToFront', () => void this.dataSourceLoadItems({ loadType: 'refresh' }), this.getApp());
      }

      /** No event tells that an appointment was moved. */
      private async followAppointments(): Promise<void> {
        const { scheduledVisits, openVisits } = this.getState();
        const listed = await reloadFamilyVisits(this);
        await fetchUnlisted(this, [...scheduledVisits, ...openVisits], listed);
      }

      override getDataSourceItems(): VisitRecord[] {
        return this.memoize(nextFirst, this.getState('scheduledVisits'));
      }

      /** At first the entry has loaded the visits, unless that failed. */
      override async onDataSourceLoadItems({ loadType }: LoadRequest<VisitRecord>): Promise<undefined> {
        if (this.getState('loadFailed')) await this.reloadVisits();
        else if (loadType === 'refresh') await this.followAppointments();
      }

      onStateUpdated_loadFailed(loadFailed: boolean, _former?: boolean, initial?: boolean): void {
        if (loadFailed && !initial) void this.dataSourceLoadItems({ loadType: 'refresh' });
      }

      /** For pulling the list down. */
      override _onDataSourceRefresh(): Promise<unknown> {
        return this.reloadVisits().catch(this.showToastError);
      }

      private reloadVisits(): Promise<unknown> {
        return loadPatientVisits({ app: this.getApp(), store: this.getStore() });
      }

      async cancelScheduledVisitAction(visit: VisitRecord): Promise<void> {
        await cancelVisit(this, visit);
        this.getNavigationService().forgetVisitPages();
        // The visit is canceled and off the list, so an error here would say the opposite of what happened.
        await this.reloadVisits().catch(() => console.warn('The list of visits could not be brought up to date'));
      }

      onContinue({ nextRoute }: RequestVisitPress): unknown {
        return nextRoute ?? this.navigateNext();
      }

      override getDataSourceFailure(): string | undefined {
        return this.getState('loadFailed') ? this.langTerm('visits_not_loaded') : undefined;
      }

      /** Entering the page anew loads the visits and decides by them. */
      override onDataSourceRetry(): Promise<unknown> {
        return this.navigateTo({ flow: 'patientHome' });
      }

      onDecline({ visit }: VisitRowPress): void {
        this.showConfirmModal({
          title: this.langTerm('patient_are_you_sure_cancel_visit_title'),
          message: askAbout(this, visit, this.langTerm('youll_lose_your_appointment_time')),
          onConfirm: () => void this.runDataAction('cancelScheduledVisit', visit),
        });
      }

      onReSchedule({ visit }: VisitRowPress): Promise<void> {
        return this.runDataAction('openVisit', visit, { flow: 'editVisit', page: 'ScheduleVisitPage' });
      }

      onEdit({ visit }: VisitRowPress): Promise<void> {
        return this.runDataAction('openVisit', visit, { flow: 'editVisit', page: 'VisitDetailsPage' });
      }

      onConfirm({ visit }: VisitRowPress): Promise<void> {
        return this.runDataAction('openVisit', visit, { flow: 'confirmVisit' });
      }

      onStart({ visit }: VisitRowPress): Promise<unknown> {
        return this.onJoinVisit(visit);
      }

      /** Leads into the call, or to the page on which it is awaited. */
      private renderOpenVisit(visit: VisitRecord): ReactNode {
        const hasCall = isVisitActiveOrPending(visit);
        const action = this.langTerm(hasCall ? 'join_now' : 'waiting_room');
        const patient = this.getStore(({ state, selectors }) => selectors.getVisitPatient(state, visit));
        const isOnlyOne = this.getState('openVisits').length === 1;
        return (
          <Button
            key={visit.id}
            eventID={hasCall ? 'joinCall' : 'openWaitingVisit'}
            caption={isOnlyOne || !patient ? action : `${patient.full_name}: ${action}`}
            isAside={!hasCall}
            disabled={this.isWaiting('data', 'transition')}
            onPress={() =>
              hasCall ? this.joinCall(visit) : this.runDataAction('openVisit', visit, { flow: 'visit', reset: true })
            }
          />
        );
      }

      override renderDataSourceRow({ item, index, key }: DataSourceRowArgs<VisitRecord>): ReactNode {
        const offer = this.getStore(({ state, selectors }) =>
          selectors.getVisitTypeMembershipFromVisitTypeAndProvider(
            state,
            item.visit_type_id,
            item.preferred_physician_id,
          ),
        );
        return (
          <VisitRow
            key={key}
            index={index}
            visit={item}
            isPatient
            isUpcoming
            forcePatientView
            onSelect={isVisitImpending(item) ? this.onStart : undefined}
            onDecline={this.onDecline}
            onReSchedule={offer?.unschedulable_for_patients ? undefined : this.onReSchedule}
            onEdit={this.onEdit}
            onConfirm={this.onConfirm}
            onStart={this.onStart}
          />
        );
      }

      override renderDataSourceEmptyList(): ReactNode {
        const currentUser = this.getState('currentUser');
        return (
          <>
            {this.renderDataSourceSeparator()}
            <View style={this.style('notice')}>
              <Icon icon="scheduling" style={this.style('noticeIcon')} />
              <AdvancedText style={this.style('noticeTitle')}>
                {this.langTerm('hi_first_name', { first_name: currentUser?.first_name ?? '' })}
              </AdvancedText>
              <AdvancedText style={this.style('message', 'noticeMessage')}>
                {this.langTerm('you_not_have_scheduled_appointments')}
              </AdvancedText>
            </View>
          </>
        );
      }

      override render(): ReactNode {
        const { pendingVisit, openVisits } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            <NavigationButtons vertical>
              {openVisits.map((visit) => this.renderOpenVisit(visit))}
              <RequestVisitButton
                pendingVisit={Boolean(pendingVisit)}
                isAside={openVisits.length > 0}
                onPress={this.onContinue}
              />
            </NavigationButtons>
            {this.isWaiting('data', 'transition') ? (
              <View style={this.style('notice')}>
                <LoadingSpinner size="large" />
              </View>
            ) : (
              this.renderDataSource()
            )}
          </ContainerView>,
        );
      }
    },
);
