import { SilentError } from '#/core/silent-error';
import { uncaughtErrors } from '#/phone/device/uncaught-errors';
import { listSecrets, toReportableError, toReportableSession } from './error-notice';
import { Menus } from './menus';

/** Errors that nobody handles go to the error-report service, and never end the program. */
export class ErrorReporting extends Menus {
  override construct(): void {
    super.construct();
    this.addCleanup(uncaughtErrors.capture(this.reportError));
  }

  reportError(thrown: unknown, info?: { componentStack?: string }): void {
    if (thrown instanceof SilentError) return;
    const state = this.store.getState();
    const error = toReportableError(thrown, listSecrets(state, this.API.ombrixAPI.getAuthToken()));
    console.log('ERROR CAPTURED: ', error);

    const service = this.getConfig().services?.airbrake;
    if (!service) return;
    const notice = {
      error,
      environment: { environment: this.getEnvironment(), mobile: true, platform: 'phone' },
      context: { severity: 'error' },
      session: toReportableSession(state),
      params: info && { info },
    };
    // Left uncaught, a failure to report would be reported in turn.
    this.loadLaterCode()
      .then(({ errorReports }) => errorReports.send(service, notice))
      .catch((failure) => console.log('ERROR NOT REPORTED: ', failure));
  }
}
