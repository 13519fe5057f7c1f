import { BaseNotifier } from '@airbrake/browser/dist/base_notifier';
import { toReachableURL } from './local-origin';

export interface ErrorService {
  host: string;
  projectID: number;
  apiKey: string;
}

export interface ErrorNotice {
  error: Error;
  environment: object;
  context: object;
  session: object;
  params?: object;
}

const notifiers = new Map<ErrorService, BaseNotifier>();

/** The library's base class: its `Notifier` would add console lines, presses, requests and the page's address. */
function getNotifier(service: ErrorService): BaseNotifier {
  const notifier =
    notifiers.get(service) ??
    new BaseNotifier({
      host: toReachableURL(service.host),
      projectId: service.projectID,
      projectKey: service.apiKey,
      remoteConfig: false,
      performanceStats: false,
    });
  notifiers.set(service, notifier);
  return notifier;
}

export const errorReports = {
  /** Sends the notice as it is. A notice that doesn't arrive is dropped. */
  async send(service: ErrorService, notice: ErrorNotice): Promise<void> {
    await getNotifier(service).notify(notice);
  },
};
