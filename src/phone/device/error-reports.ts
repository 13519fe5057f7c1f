import { BaseNotifier } from '@airbrake/browser/dist/base_notifier';
import { toReachableURL } from '../network/local-origin';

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
function createNotifier(service: ErrorService): BaseNotifier {
  const notifier = new BaseNotifier({
    host: toReachableURL(service.host),
    projectId: service.projectID,
    projectKey: service.apiKey,
    remoteConfig: false,
    performanceStats: false,
  });
  // The library names no content type and leaves it to `fetch`, which on a phone names none either.
  const request = notifier._requester;
  notifier._requester = (notice) => request({ ...notice, headers: { 'Content-Type': 'application/json' } });
  return notifier;
}

export const errorReports = {
  /** Sends the notice as it is. Rejects when the service doesn't take it, or the library holds it back as a repeat. */
  async send(service: ErrorService, notice: ErrorNotice): Promise<void> {
    const notifier = notifiers.get(service) ?? createNotifier(service);
    notifiers.set(service, notifier);
    const { error } = await notifier.notify(notice);
    if (error) throw error;
  },
};
