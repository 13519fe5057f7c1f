import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { PanelBase, type PanelContentArgs, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceRowArgs, LoadAnswer, LoadRequest } from '#/ui/toolkit/lists/data-source/data-source-types';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { type PatientPress, PatientRowPanel } from '../patient-row-panel/patient-row-panel';
import { patientsPanelStyles } from './patients-panel-styles';

export interface PatientSelection extends PatientPress {
  currentSelectedPatientID: ID | null;
  selectedPatientID: ID | null;
}

export interface PatientsPanelProps extends PanelProps {
  onSelectPatient?: (selection: PatientSelection) => unknown;
}

interface PatientsState {
  filters: { status: string; activity: string; search?: string };
  selectedPatientID: ID | null;
}

/** The patients of the practice, which the server pages. */
export const PatientsPanel = componentFactory(
  'PatientsPanel',
  ({ Parent }) =>
    class PatientsPanel extends Parent {
      declare readonly props: PatientsPanelProps;
      override styleSheet = patientsPanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<PatientsState>({
            filters: { status: 'enrolled', activity: 'all' },
            selectedPatientID: null,
          }),
          practiceID: selectors.getCurrentPracticeID(state),
          patients: selectors.getPatients(state),
          currentUser: selectors.getCurrentUser(state),
          currentlySelectedPatientID: selectors.getCurrentlySelectedPatientID(state),
        };
      }

      onStateUpdated_currentlySelectedPatientID(patientID: ID | null | undefined): void {
        if (patientID == null) this.setState({ selectedPatientID: null });
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override getDataSourceItems(): readonly UserRecord[] {
        return this.getState('patients');
      }

      override async onDataSourceLoadItems({
        offset,
        limit,
        onlyIDs,
      }: LoadRequest<UserRecord>): Promise<LoadAnswer<UserRecord>> {
        const { practiceID, filters } = this.getState();
        const { data, meta } = await this.ombrixAPI('searchUsers', {
          ...filters,
          userType: 'patients',
          practiceID,
          offset,
          limit,
          fields: onlyIDs ? ['id'] : undefined,
        });
        if (!onlyIDs) await this.getStore().multiDispatchUpdate({ data });
        const users = data.users ?? [];
        return this.dataSourceLoadedItemsResponse(users, meta.total, meta.total_in_set ?? users.length);
      }

      async onSelectPatient(press: PatientPress): Promise<void> {
        const { id } = press.patient;
        const former = this.getState('selectedPatientID');
        const selectedPatientID = isSameID(id, former) ? null : id;
        this.setState({ selectedPatientID });
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'patient',
          targetType: 'row',
          value: id,
          extraData: [null, id],
        });
        await this.getStore(({ actions, multiDispatch }) =>
          multiDispatch([
            actions.resetSessionCurrentlySelectedVisitID(),
            actions.setSessionCurrentlySelectedPatientID(selectedPatientID),
          ]),
        );
        await this.callProvidedCallback('onSelectPatient', {
          ...press,
          currentSelectedPatientID: former,
          selectedPatientID,
        });
      }

      override renderDataSourceRow({ item, index, key }: DataSourceRowArgs<UserRecord>): ReactNode {
        return (
          <PatientRowPanel
            key={key}
            patient={item}
            hideDependent={false}
            selected={isSameID(item.id, this.getState('selectedPatientID'))}
            index={index}
            onSelect={this.onSelectPatient}
          />
        );
      }

      override renderDataSourceEmptyList(): ReactNode {
        const hasPatients = this.dataSourceHasAnyItems();
        return (
          <View style={this.style('emptyContainer')}>
            <Icon icon={hasPatients ? 'search-documents' : 'patients'} style={this.style('emptyIcon')} />
            {!hasPatients && (
              <AdvancedText style={this.style('emptyTitle')}>
                {this.langTerm('hi_first_name', {
                  first_name: this.getState('currentUser')?.first_name || this.langTerm('no_name'),
                })}
              </AdvancedText>
            )}
            <AdvancedText style={this.style('emptyMessage')}>
              {this.langTerm(hasPatients ? 'no_patients_for_search_criteria' : 'no_patients_found')}
            </AdvancedText>
          </View>
        );
      }

      override renderContent({ children }: PanelContentArgs): ReactNode {
        if (this.isWaiting('data', 'initial')) return this.renderLoadingSpinner();
        return (
          <View style={this.style('contentContainer')}>
            {this.renderDataSource()}
            {children}
          </View>
        );
      }
    },
  { parent: PanelBase, mixins: [DataSource<UserRecord>] },
);
