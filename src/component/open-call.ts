import type { VisitRecord } from '#/core/records/visit';
import type { DataStore } from '#/store/data-store';
import type { ApplicationServices } from './application-services';

type CallOpener = Pick<ApplicationServices, 'getNavigationService' | 'loadVisitIntoSession'>;

/**
 * Shows the video page of a visit that has just been started or handed in. That page takes the session's visit, and
 * the person may have opened another while the server was answering. Nobody is taken out of another call.
 */
export async function openCall(app: CallOpener, store: DataStore, visit: VisitRecord): Promise<void> {
  const { selectors, getState } = store;
  const navigation = app.getNavigationService();
  const isInSession = () => selectors.getCurrentVisitID(getState()) === visit.id;
  if (!isInSession() && navigation.getCurrentPage() !== 'VideoChatPage')
    await app.loadVisitIntoSession(selectors.getVisit(getState(), visit.id) ?? visit);
  if (isInSession()) await navigation.navigateTo({ flow: 'visit', reset: true });
}
