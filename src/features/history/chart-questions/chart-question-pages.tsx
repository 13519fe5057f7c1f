import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { CHART_SECTIONS, type ChartSection, getPageAfter, questionsShouldMountFactory } from '../chart-sections';
import { HealthHistory } from '../health-history';
import { applyChanges, type HistoryEntry, readList, readSection, withoutNone } from '../health-lists';

/** The page that asks whether the section has anything to list. */
function defineQuestionPage(section: ChartSection): void {
  const { key } = section;
  const entry = {
    pageType: 'question',
    area: 'requestForm',
    title: { term: 'medical_chart' },
    openTo: 'enrolled',
    about: 'request',
    next: { page: `${section.name}Page` },
    shouldMount: questionsShouldMountFactory(key),
  } satisfies PageEntry;

  pageFactory(
    `${section.name}QuestionPage`,
    {
      mixins: [HealthHistory],
      navigation: { requestVisit: entry, scheduleVisit: entry, confirmVisit: entry, editVisit: entry },
    },
    ({ Parent }) =>
      class ChartQuestionPage extends Parent {
        override resolveState(args: ResolveArgs) {
          const patient = args.selectors.getChartPatient(args.state);
          return { ...super.resolveState(args), patient, subject: patient };
        }

        override getPageHeaderProps() {
          return super.getPageHeaderProps({
            pageTitle: this.langTerm(section.title),
            pageDescription: this.langTerm(section.question),
            pageIcon: section.icon,
          });
        }

        override async onYes(): Promise<void> {
          await this.runAction('keepList', this.getState('patient'));
          // Also when the list has entries, which a request would otherwise pass over.
          await this.navigateTo({ page: `${section.name}Page`, force: true });
        }

        override async onNo(): Promise<void> {
          const patient = this.getState('patient');
          const removed = await this.runAction('readEntries', patient);
          if (removed.length === 0) return this.answerNo(patient, removed);
          const items = this.langTerm(section.itemNamePlural);
          return this.confirmListChanges(items, { added: [], removed }, () => this.answerNo(patient, removed));
        }

        private async answerNo(patient: UserRecord | undefined, removed: readonly HistoryEntry[]): Promise<void> {
          await this.runAction('clearList', patient, removed);
          await this.navigateTo({ page: getPageAfter(section) });
        }

        async readEntriesAction(patient: UserRecord | undefined) {
          return readList(readSection(await this.loadHistory(patient), key));
        }

        async keepListAction(patient: UserRecord | undefined): Promise<void> {
          await this.saveHistory(patient, (newest) => ({ [key]: withoutNone(readSection(newest, key)) }));
        }

        /** What somebody else has listed meanwhile stays. */
        async clearListAction(patient: UserRecord | undefined, removed: readonly HistoryEntry[]): Promise<void> {
          await this.saveHistory(patient, (newest) => ({
            [key]: applyChanges(readSection(newest, key), { added: [], removed }),
          }));
        }
      },
  );
}

CHART_SECTIONS.forEach(defineQuestionPage);
