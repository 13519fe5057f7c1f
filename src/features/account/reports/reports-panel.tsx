import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Report } from '#/api/routes/report-routes';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { settings } from '#/core/config/settings';
import { DEFAULT_DATE_FORMAT, getDateWithFormat } from '#/core/dates/dates';
import { formatInZone, timezoneObjForUser } from '#/core/dates/time-zones';
import type { ID } from '#/core/records/id';
import { get } from '#/core/utils/records';
import { DateField } from '#/ui/fields/date/date-field';
import { Form } from '#/ui/fields/form/form';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { LoadFailure } from '#/ui/toolkit/lists/load-failure/load-failure';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { reportsPanelStyles } from './reports-panel-styles';

/** By then a run has usually written its file. */
const RELOAD_AFTER_MS = 5000;
const SENT_FORMAT = 'YYYY-MM-DDTHH:mm:ssZ';

/** The reports that the practice's server offers: run one over some days, or get the file of its last run. */
export const ReportsPanel = componentFactory(
  'ReportsPanel',
  ({ Parent }) =>
    class ReportsPanel extends Parent {
      override styleSheet = reportsPanelStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<{ reports: Report[] | undefined; loadFailure: string | undefined }>({
            reports: undefined,
            loadFailure: undefined,
          }),
          currentPracticeID: selectors.getCurrentPracticeID(state),
          currentProvider: selectors.getCurrentUser(state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        void this.loadReports();
      }

      async loadReportsAction(): Promise<void> {
        const { reports = [] } = await this.ombrixAPI('getReports');
        this.setState({ reports });
      }

      /** A failure stands in the list's place, or leaves a list that is there as it is. */
      async loadReports(): Promise<void> {
        this.setState({ loadFailure: undefined });
        try {
          await this.runDataAction('loadReports');
        } catch (error) {
          this.setState({ loadFailure: this.getErrorMessage(error) });
        }
      }

      async openUrl(url: string | null | undefined): Promise<void> {
        if (!/^https?:\/\//i.test(url ?? '')) {
          this.showToastError(this.langTerm('error_generic_error_message'));
          return;
        }
        await this.openURL(url ?? '');
      }

      async runReportAction(
        reportID: ID,
        start: string,
        finish: string,
        practiceID: ID | null,
      ): Promise<ID | undefined> {
        return (await this.ombrixAPI('runReport', { reportID, start, finish, practiceID })).report_run_id;
      }

      async runReport({ id }: Report): Promise<void> {
        const values = await this.getFormData(true, `form${id}`);
        const { currentProvider, currentPracticeID } = this.getState();
        const zone = timezoneObjForUser(currentProvider).name;
        const write = (field: string) =>
          formatInZone(getDateWithFormat(get(values, `${field}${id}`), DEFAULT_DATE_FORMAT), zone, SENT_FORMAT);

        const runID = await this.runNamedAction(
          'runReport',
          id,
          write('start_date'),
          write('end_date'),
          currentPracticeID,
        );
        if (!runID) return;
        this.delay(this.loadReports, RELOAD_AFTER_MS, 'reload');
        const page = `${settings.webAppURL}/r/report-run/ReportRunPage`;
        await this.openUrl(`${page}?reportID=${encodeURIComponent(String(runID))}`);
      }

      downloadReport({ last_run_output_url: url }: Report): Promise<void> {
        return this.openUrl(url);
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      renderReport(report: Report): ReactNode {
        const { id, name, last_run_output_updated_at: lastRun } = report;
        return (
          <View key={id} style={this.style('report')} testID={`report${id}`}>
            <AdvancedText role="heading" style={this.style('name')}>
              {name}
            </AdvancedText>
            <Form ref={this.captureReference(`form${id}`)} columns={2} forceMobileColumns>
              <DateField
                field={`start_date${id}`}
                testID={`startDate${id}`}
                caption={this.langTerm('start_date')}
                validate="required"
                allowFutureDate={false}
              />
              <DateField
                field={`end_date${id}`}
                testID={`endDate${id}`}
                caption={this.langTerm('end_date')}
                validate="required"
              />
            </Form>
            <NavigationButtons vertical>
              <Button
                eventID="runReport"
                testID={`runReport${id}`}
                caption={this.langTerm('run_report')}
                onPress={() => this.runReport(report)}
              />
              {lastRun && (
                <Button
                  theme="white"
                  eventID="downloadReport"
                  testID={`downloadCVS${id}`}
                  caption={this.langTerm('download_csv')}
                  onPress={() => this.downloadReport(report)}
                />
              )}
              {lastRun && (
                <AdvancedText style={this.style('lastRun')}>{this.writeDate(lastRun, 'reportRun')}</AdvancedText>
              )}
            </NavigationButtons>
          </View>
        );
      }

      renderReports(): ReactNode {
        const { reports, loadFailure } = this.getState();
        if (reports && reports.length > 0) return reports.map(this.renderReport);
        if (loadFailure) return <LoadFailure alone message={loadFailure} onRetry={this.loadReports} />;
        if (!reports) return <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        return <MessageRow message={this.langTerm('no_reports_available')} />;
      }

      override render(): ReactNode {
        return super.render(this.renderReports());
      }
    },
  PanelBase,
);
