import type { ReactNode } from 'react';
import type { UserRecord } from '#/core/records/user';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { turnToPatient } from '#/ui/frame/pages/turn-to-patient';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PatientsPanel } from '../patients-panel/patients-panel';

/** The practice's patients, each leading to the patient's chart. */
export const MyPatientsPage = pageFactory(
  'MyPatientsPage',
  {
    navigation: {
      providerHome: {
        area: 'waitingRoom',
        title: { term: 'patients' },
        openTo: 'staff',
        sideMenuItem: ({ isPatient, isFlow }) => !isPatient && !isFlow('enrollment') && { order: 30, icon: 'list' },
      },
    },
  },
  ({ Parent }) =>
    class MyPatientsPage extends Parent {
      async onSelectPatient({ patient }: { patient: UserRecord }): Promise<void> {
        const phi = [{ id: patient.vault_health_doc_id, vaultID: patient.vault_vault_id }];
        void this.getStore().multiDispatchUpdate({ data: { phi } });
        await turnToPatient(this, patient.id);
        await this.navigateTo({ page: 'PatientChartPage' });
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <PatientsPanel onSelectPatient={this.onSelectPatient} />
          </ContainerView>,
        );
      }
    },
);
