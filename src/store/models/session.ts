import type { ID } from '#/core/records/id';
import type { AuthData, ChannelConnector, CodeDeliveryData } from '#/core/records/session';
import { cloneDeep } from '#/core/utils/records';
import type { StoreState } from '../template';
import { elementsOf, type OneOrMany } from '../toolkit/collection';
import { createSelector } from '../toolkit/create-selector';
import { _actionNameAlias, createReducer, nullable, plain } from '../toolkit/nodes';
import { cart } from './cart';
import { openWrites } from './open-writes';
import { getCurrentVisitAttachments, sessionVisit } from './session-visit';
import { getUser } from './users';

/** The push channels to listen to, by name. */
const notificationChannels = createReducer<Record<string, ChannelConnector>, OneOrMany<ChannelConnector>>(
  (current, payload, remove) => {
    const connectors = elementsOf(payload).filter(({ channel }) => channel);
    if (connectors.length === 0) return current;
    const copy = { ...current };
    for (const connector of connectors) {
      if (remove) delete copy[connector.channel];
      else copy[connector.channel] = connector;
    }
    return copy;
  },
  () => ({}),
);

export const session = {
  currentlySelectedPatientID: nullable<ID>(),
  currentlySelectedVisitID: nullable<ID>(),
  /** Counts only while the current user names no practice. */
  currentPracticeID: nullable<ID>(),
  currentUserAuthData: nullable<AuthData>(),
  currentUserID: nullable<ID>(),
  currentVisitTypeID: nullable<ID>(),
  masterUserID: nullable<ID>(),
  mfa: _actionNameAlias('MFA', { optionType: plain(() => 'SMS'), data: plain<CodeDeliveryData>(() => ({})) }),
  notificationChannels,
  openWrites,
  resetPasswordToken: nullable<string>(),
  selectedPracticeID: nullable<ID>(),
  selectedState: nullable<string>(),
  selectedTradingPartner: nullable<object>(),
  selectedUserID: nullable<ID>(),
  selectedVisitCaption: nullable<string>(),
  unlock: { optionType: plain(() => 'SMS'), email: plain(() => ''), data: plain<CodeDeliveryData>(() => ({})) },
  visit: sessionVisit,
  cart,
};

const sessionOf = (state: StoreState) => state.data.session;

export const getNotificationChannels = createSelector(
  [(state: StoreState) => sessionOf(state).notificationChannels],
  (byName) => Object.values(byName).sort((a, b) => (a.channel < b.channel ? -1 : 1)),
);

export const getNotificationChannelNames = createSelector([getNotificationChannels], (connectors) =>
  connectors.map(({ channel }) => channel),
);

export const getSelectedVisitCaption = (state: StoreState) => sessionOf(state).selectedVisitCaption;
export const getSelectedTradingPartner = (state: StoreState) => sessionOf(state).selectedTradingPartner;
export const getCurrentlySelectedVisitID = (state: StoreState) => sessionOf(state).currentlySelectedVisitID;
export const getCurrentlySelectedPatientID = (state: StoreState) => sessionOf(state).currentlySelectedPatientID;
export const getCurrentlySelectedPatient = (state: StoreState) => getUser(state, getCurrentlySelectedPatientID(state));

/** A copy of the session without credentials, with its channels and attachments as lists. */
export const getSessionForDispatch = createSelector(
  [sessionOf, getNotificationChannels, getCurrentVisitAttachments],
  ({ currentUserAuthData, resetPasswordToken, openWrites: _openWrites, ...rest }, connectors, attachments) =>
    cloneDeep({ ...rest, notificationChannels: connectors, visit: { ...rest.visit, attachments } }),
);
