import type { HealthRecordReference } from '#/api/vault/health-records';
import { insuranceDataNeedsMigration, migrateInsuranceData } from '#/core/domain/insurance';
import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import { checkRequiredArguments } from '#/core/utils/values';
import type { DocumentAccess, DocumentOptions, StoreAccess } from './component-access';

export interface InsuranceLoader extends StoreAccess {
  getApp(): DocumentAccess;
}

/** The `insurance` section of a patient's health document. One of the older layout is migrated and saved first. */
export async function loadInsuranceData(
  component: InsuranceLoader,
  patient: { healthRecord?: HealthRecordReference | null; user?: UserRecord | null },
  options?: DocumentOptions,
): Promise<InsuranceData> {
  checkRequiredArguments('loadInsuranceData', ['healthRecord', 'user'], patient);
  const app = component.getApp();
  const stored = (await app.getHealthDocument(patient.healthRecord, options))?.insurance ?? {};
  if (!insuranceDataNeedsMigration(stored)) return stored;

  const user = component.getStore(({ state, selectors }) => selectors.getUser(state, patient.user.id));
  const insurance = migrateInsuranceData(user ?? patient.user, stored);
  // Of a section marked `no_insurance` a write keeps that mark alone, so saving would erase the old record.
  if (!insurance.no_insurance) {
    await app.updateHealthDocument(patient.healthRecord, { insurance }, { ...options, skipMerge: { insurance: true } });
  }
  return insurance;
}
