/*
 * Requests and checks confirmation codes in two flows of the same shape. A read fetches the
 * delivery data, a POST with a `type` asks for a code, and another POST hands in the `token`. The
 * integration flow knows the person by user id and can be skipped, whereas the password reset flow
 * knows nothing but an e-mail address.
 */
import type { CodeDeliveryData } from '#/core/records/session';
import { route } from '../route';
import { path } from '../route-url';
import type { IDs, Texts } from './arguments';

/**
 * Both reads answer in this shape, and either field may be absent.
 */
interface DeliveryAnswer {
  success?: boolean;
  data?: CodeDeliveryData[];
}

/** Codes that match a person to the practice's own records, and codes that unlock an account. */
export const confirmationCodeRoutes = {
  getIntegrationMatchData: route<IDs<'userID'>, DeliveryAnswer>({
    required: ['userID'],
    url: ({ userID }) => path`/current_user/${userID}/get_integration_match_data`,
  }),

  sendCode: route<IDs<'userID' | 'patientID'> & Texts<'type'>>({
    required: ['userID', 'patientID', 'type'],
    method: 'POST',
    url: '/integrations/authenticate',
    // The names differ on purpose of the wire format: the user id is sent as `dependent_id`, and
    // the patient id as `patientid`, without an underscore.
    data: ({ userID, patientID, type }) => ({ dependent_id: userID, patientid: patientID, type }),
  }),

  verifyCode: route<IDs<'userID'> & Texts<'token'>>({
    required: ['userID', 'token'],
    method: 'POST',
    url: '/integrations/token/authenticate',
    // The code has to come with the same user id that it was requested for, as nothing else here
    // ties the two requests together.
    data: ({ userID, token }) => ({ dependent_id: userID, token }),
  }),

  skipIntegration: route<IDs<'userID'>>({
    required: ['userID'],
    method: 'POST',
    url: '/integrations/skip',
    data: ({ userID }) => ({ dependent_id: userID }),
  }),

  getRecoveryPhoneNumber: route<Texts<'email'>, DeliveryAnswer>({
    required: ['email'],
    url: '/password_reset/get_recovery_phone_number',
    data: ({ email }) => ({ email }),
  }),

  sendUnlockCode: route<Texts<'email' | 'type'>>({
    required: ['email', 'type'],
    method: 'POST',
    url: '/password_reset/authenticate',
    data: ({ email, type }) => ({ email, type }),
  }),

  verifyUnlockCode: route<Texts<'email' | 'token'>>({
    required: ['email', 'token'],
    method: 'POST',
    url: '/password_reset/token/authenticate',
    data: ({ email, token }) => ({ email, token }),
  }),
};
