import type { InsuranceData } from '#/core/records/insurance';
import type { StorePatch } from '#/store/data-store';
import { createStandInApplication } from './stand-in-application';

// A family in a practice that takes insurance, for unit tests.

export const PRACTICE_ID = 7;
export const ANN = {
  id: 1,
  role: 'patient',
  email: 'ann@example.test',
  first_name: 'Ann',
  last_name: 'Lane',
  full_name: 'Ann Lane',
  dob: '1988-07-23T12:00:00+00:00',
  is_dependent: false,
  primary_practice_id: PRACTICE_ID,
  vault_vault_id: 'vault-1',
  vault_health_doc_id: 'document-1',
};
export const KID = {
  ...ANN,
  id: 2,
  first_name: 'Kid',
  full_name: 'Kid Lane',
  is_dependent: true,
  creator_user_id: ANN.id,
  vault_health_doc_id: 'document-2',
};

export const ACME = { id: 3, name: 'Acme Health', handle: 'acme', label: 'Acme Health' };

/** `stored` is each person's policy by document id. */
export function insuranceSetting(settings: Record<string, unknown> = {}, stored: Record<string, InsuranceData> = {}) {
  const app = createStandInApplication();
  const owner = { owner_type: 'Practice', owner_id: PRACTICE_ID };
  const preferences = Object.entries({ accept_supported_insurance: true, ...settings }).map(([name, value]) => ({
    ...owner,
    name,
    value,
  }));
  const texts = { supported_insurance_agreement: 'Bill my insurer', manual_insurance_agreement: 'I pay the rest' };
  const state: StorePatch = {
    data: {
      users: [ANN, KID],
      practices: [{ id: PRACTICE_ID, name: 'Maple Street Clinic' }],
      phi: [ANN, KID].map(({ vault_health_doc_id: id }) => ({ id, vaultID: 'vault' })),
      preferences,
      verbiages: Object.entries(texts).map(([name, value]) => ({ ...owner, name, value })),
      session: { currentUserID: ANN.id, masterUserID: ANN.id, currentPracticeID: PRACTICE_ID },
    },
  };
  const vault = app.api.zemloxAPI;
  jest.spyOn(vault, 'phiDocumentNeedsLoading').mockReturnValue(false);
  const read = jest
    .spyOn(vault, 'getPHIDocument')
    .mockImplementation(async (_holder, record) => ({ insurance: stored[String(record?.id)] }) as never);
  const write = jest.spyOn(vault, 'updatePHIDocument').mockResolvedValue({});
  const api = app.api.ombrixAPI;
  jest.spyOn(api, 'getTradingPartners').mockResolvedValue([ACME]);
  const agree = jest.spyOn(api, 'createTermsAgreement').mockResolvedValue({ name: 'terms' });
  const check = jest.spyOn(api, 'eligibilityLookup').mockResolvedValue({ validated: true, invalid: false });
  return { app, state, read, write, agree, check };
}
