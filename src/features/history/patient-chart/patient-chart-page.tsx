import type { PageName } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import type { IconName } from '#/core/icons/icon-map';
import type { SummaryLink } from '#/ui/frame/base-pages/summary-base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { inVisitFlows } from '#/ui/frame/pages/visit-flows';

interface ChartLink {
  page: PageName;
  eventID: string;
  icon: IconName;
  /** What the practice calls the section when it requires it. */
  dataKey: string;
}

const CHART_LINKS: readonly ChartLink[] = [
  { page: 'GeneralAllergiesPage', eventID: 'generalAllergies', icon: 'allergies', dataKey: 'allergies' },
  { page: 'MedicationAllergiesPage', eventID: 'medicationAllergies', icon: 'allergies', dataKey: 'allergies' },
  { page: 'MedicationsPage', eventID: 'medications', icon: 'pill-bottle', dataKey: 'medications' },
  { page: 'MedicalConditionsPage', eventID: 'medicalConditions', icon: 'heart-pulse', dataKey: 'conditions' },
  { page: 'ProceduresPage', eventID: 'procedures', icon: 'blood-infusion', dataKey: 'procedures' },
  { page: 'FamilyHistoryPage', eventID: 'familyHistory', icon: 'family', dataKey: 'family_history' },
  { page: 'MiscQuestionsPage', eventID: 'miscQuestions', icon: 'stethoscope', dataKey: 'questions' },
];

const entry = { pageType: 'summary', title: { term: 'chart' }, about: 'patient' } satisfies PageEntry;

/** A patient's health history at a glance: a link to each section that the practice or the patient's visit asks for. */
export const PatientChartPage = pageFactory(
  'PatientChartPage',
  {
    navigation: {
      account: {
        ...entry,
        area: 'account',
        title: { term: 'my_chart' },
        sideMenuItem: ({ isPatient, isFlow }) => isPatient && !isFlow('enrollment') && { order: 40, icon: 'profile' },
      },
      ...inVisitFlows(entry),
    },
  },
  ({ Parent }) =>
    class PatientChartPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const patient = selectors.getChartPatient(state) ?? null;
        return {
          ...super.resolveState(args),
          patient,
          healthRecord: selectors.getUserHealthRecord(state, patient),
          items: selectors.getChartItems(state, patient),
        };
      }

      getLinkCaption(page: PageName): string {
        const title = this.getNavigationService().getPageCaption({ flow: 'account', page });
        return String(this.formatVerbiageProp(title));
      }

      /** The sections have their pages in the account area, also for staff. */
      override async onLinkPress({ page }: SummaryLink): Promise<void> {
        await this.navigateTo({ flow: 'account', page });
      }

      override getPageLinks(): SummaryLink[] {
        const items = this.getState('items');
        return CHART_LINKS.filter(({ dataKey }) => items.includes(dataKey)).map(({ page, eventID, icon }) => ({
          page,
          eventID,
          icon,
          caption: this.getLinkCaption(page),
        }));
      }
    },
);
