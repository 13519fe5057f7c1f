import { mergeResponseData } from '#/api/translators/merge';
import type { UsersResult } from '#/api/translators/resource-mutators';
import type { ComponentBase } from '#/component/component-base';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import type { ChannelConnector } from '#/core/records/session';
import type { UserRecord } from '#/core/records/user';
import { SessionEndedError } from '#/core/session-ended-error';
import {
  buildNotificationChannelConnectors,
  buildPatientChannelConnector,
  buildPracticeChannelConnector,
} from '#/push/channel-connectors';
import type { StoreDataPayload } from '#/store/data-store';
import { saveSession } from './saved-session';

type Receiver = Pick<ComponentBase, 'getAPI' | 'getStore' | 'loadVisitIntoSession'>;

export interface LoginResponseOptions {
  /** False leaves the current user and practice as they are. */
  setCurrentUser?: boolean;
  loadCurrentVisit?: boolean;
  /** False merges into what the store holds. */
  resetSession?: boolean;
  isAwaited?: () => boolean;
}

/**
 * Where the next start goes on: of the person's practices the one that the requests name. A start in a practice that is
 * not theirs would ask them to open their records to it.
 */
function findPracticeToGoOnIn(practices: PracticeRecord[], named: unknown, own: ID | null | undefined) {
  const find = (wanted: unknown) => practices.find(({ id }) => String(id) === String(wanted));
  return named ? (find(named) ?? find(own)) : undefined;
}

function listChannels(user: UserRecord, users: UserRecord[], practices: PracticeRecord[]): ChannelConnector[] {
  const isOwnDependent = (other: UserRecord) => other.is_dependent && other.creator_user_id === user.id;
  const people = [user, ...(user.role === 'patient' ? users.filter(isOwnDependent) : [])];
  const toChannelName = (handle: string) => `${handle}_notification_channel`;
  return [
    ...buildNotificationChannelConnectors('notification_channel', buildPatientChannelConnector, people),
    ...buildNotificationChannelConnectors('handle', buildPracticeChannelConnector, practices, toChannelName),
  ];
}

/** Opens the session that a sign-in, sign-up or user answer describes, and fills the store with what goes with it. */
export async function loginResponseHandler(
  component: Receiver,
  answer: UsersResult,
  {
    setCurrentUser = true,
    loadCurrentVisit = false,
    resetSession = true,
    isAwaited = () => true,
  }: LoginResponseOptions = {},
): Promise<void> {
  const user = answer.current_user;
  if (!user) throw new Error('The answer names no user');
  const engine = component.getAPI().ombrixAPI;
  if (user.secure_authentication_token) engine.setAuthToken(user.secure_authentication_token);
  const token = engine.getAuthToken();

  const visitID = loadCurrentVisit ? user.current_visit_id : undefined;
  const [practices, currentVisit, scheduledVisits] = await Promise.all([
    user.practice_ids?.length ? engine.getPracticesBulk({ practiceIDs: user.practice_ids }) : undefined,
    visitID ? engine.getVisit({ visitID }) : undefined,
    // No reason to refuse the sign-in: the patient's home loads them again, and shows a failure.
    user.role === 'patient' ? engine.getScheduledVisitsForPatients().catch(() => undefined) : undefined,
  ]);
  // Signed out meanwhile, or signed in as somebody else: these records are no longer wanted.
  if (engine.getAuthToken() !== token || !isAwaited()) throw new SessionEndedError();

  const practiceID = user.target_practice_id || user.primary_practice_id;
  const session = {
    // The refreshed record of a dependent must not take the guarantor's place.
    masterUserID: (!setCurrentUser && user.is_dependent && user.creator_user_id) || user.id,
    currentUserAuthData: null,
    currentlySelectedVisitID: null,
    currentlySelectedPatientID: null,
    notificationChannels: listChannels(user, answer.data.users, practices?.data.practices ?? []),
    ...(setCurrentUser && { currentUserID: user.id, currentPracticeID: practiceID, selectedPracticeID: practiceID }),
  };
  const data = mergeResponseData<StoreDataPayload>(answer.data, practices?.data, currentVisit, scheduledVisits);

  const { actions, dispatch, multiDispatchUpdate, getState } = component.getStore();
  if (resetSession) void dispatch(actions.resetData());
  void multiDispatchUpdate({ data: { ...data, session } });
  const next = findPracticeToGoOnIn(
    practices?.data.practices ?? [],
    engine.getDefaultHeader('Practice-Id'),
    practiceID,
  );
  void saveSession({ masterUserID: session.masterUserID, practiceHandle: next?.handle });
  if (currentVisit) await component.loadVisitIntoSession(currentVisit.visit);

  const { invitationToken, email, resetPasswordToken, ...otherParams } = getState().ui.intentParams;
  await dispatch(actions.updateUIIntentParams(otherParams));
}
