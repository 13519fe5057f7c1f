import type { TradingPartner } from '#/api/routes/insurance-routes';
import type { HealthRecordReference, ReadOptions, WriteOptions } from '#/api/vault/health-records';
import { mixinFactory } from '#/component/component-factory';
import type { AwaitingOption } from '#/component/health-documents';
import { loadInsuranceData } from '#/component/load-insurance';
import { type EligibilityOutcome, evaluateEligibility } from '#/core/domain/eligibility';
import {
  insuranceDataNeedsMigration,
  migrateInsuranceData,
  wasPolicyWritten,
  withVerificationNeed,
} from '#/core/domain/insurance';
import type { ID } from '#/core/records/id';
import type { InsuranceData } from '#/core/records/insurance';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { sortItemsByKey } from '#/core/utils/lists';
import { get } from '#/core/utils/records';
import { checkRequiredArguments } from '#/core/utils/values';
import { markInsurance, verifyInsurance } from './patient-insurance';
import { loadVisitPrice } from './visit-price';

/** What the server records for a patient without insurance, in any language. */
const NO_INSURANCE_TERMS = 'I do not have or do not wish to use insurance';

/** The type of the error that tells of another policy, which has come meanwhile and stays. */
export const INSURANCE_CHANGED = 'InsuranceChanged';

type Maybe<Value> = Value | null | undefined;
type DocumentOptions = ReadOptions & WriteOptions & AwaitingOption;

export interface InsuranceUpdate {
  healthRecord: Maybe<HealthRecordReference>;
  insuranceData: Maybe<InsuranceData>;
  practiceID: Maybe<ID>;
  /** The user under whom the agreement is recorded. */
  userID: Maybe<ID>;
  /** The text that was accepted. */
  insuranceAgreement?: Maybe<string>;
}

export interface EligibilityCheck {
  insuranceData: Maybe<InsuranceData>;
  /** The insured person. */
  user: Maybe<UserRecord>;
  practiceID: Maybe<ID>;
  requiresValidatedInsurance?: boolean;
}

/**
 * Reads, saves and checks a patient's insurance, and prices a visit under it. A host may keep `insuranceMode`,
 * `manualInsuranceAgreement`, `supportedInsuranceAgreement` and `requiresValidatedInsurance` in its state.
 */
export const InsuranceActions = mixinFactory(
  'InsuranceActions',
  ({ Parent }) =>
    class InsuranceActions extends Parent {
      private readonly pendingTradingPartners = new Map<ID | undefined, Promise<TradingPartner[]>>();

      isViewOnly(): boolean {
        return ['reviewState', 'viewOnly', 'disabled'].some((name) => get(this.props, name));
      }

      insuranceDataNeedsMigration(data: Maybe<InsuranceData>): boolean {
        return insuranceDataNeedsMigration(data);
      }

      migrateInsuranceData(user: Maybe<UserRecord>, data: InsuranceData): InsuranceData {
        return migrateInsuranceData(user, data);
      }

      loadInsuranceDataAction(
        patient: { healthRecord: Maybe<HealthRecordReference>; user: Maybe<UserRecord> },
        options?: DocumentOptions,
      ): Promise<InsuranceData> {
        return loadInsuranceData(this, patient, options);
      }

      /** Nothing while no insurer is chosen. */
      getCurrentModeAgreement(): string | undefined {
        const mode = get<string>(this.getState(), 'insuranceMode');
        if (!mode) return undefined;
        const name = mode === 'manual' ? 'manualInsuranceAgreement' : 'supportedInsuranceAgreement';
        return get<string>(this.getState(), name);
      }

      /** Changes and returns the record: where validated insurance is required, going without is no choice. */
      cleanupInsuranceData<Data extends Maybe<InsuranceData>>(data: Data): Data {
        if (data && get(this.getState(), 'requiresValidatedInsurance')) data.no_insurance = false;
        return data;
      }

      /** Fails with `INSURANCE_CHANGED` where another device has saved another policy since the one that was `seen`. */
      async updateInsuranceDataAction(args: InsuranceUpdate, options: DocumentOptions = {}): Promise<void> {
        checkRequiredArguments('updateInsuranceData', ['healthRecord', 'insuranceData', 'practiceID', 'userID'], args);
        const { healthRecord, insuranceData: insurance, practiceID, userID } = args;
        const documentOptions = { ...options, awaitingState: options.awaitingState ?? 'save' };
        const stored = (await this.getHealthDocument(healthRecord, documentOptions))?.insurance;

        try {
          const changes = { insurance: withVerificationNeed(stored, insurance) };
          const written = (await this.updateHealthDocument(healthRecord, changes, documentOptions))?.insurance;
          if (written && !wasPolicyWritten(written, insurance))
            this.throwError(INSURANCE_CHANGED, this.langTerm('insurance_changed_meanwhile'));
          const terms = insurance.no_insurance ? NO_INSURANCE_TERMS : args.insuranceAgreement;
          if (terms) await this.ombrixAPI('createTermsAgreement', { practiceID, userID, terms });
          await this.dropCurrentVisitPrice();
        } catch (originalError) {
          if (this.errorIsType(INSURANCE_CHANGED, originalError)) throw originalError;
          this.throwError('API', this.langTerm('error_while_trying_to_save_insurance_information'), { originalError });
        }
      }

      /** An empty `pricing` has the price calculated again. */
      private async dropCurrentVisitPrice(): Promise<void> {
        const store = this.getStore();
        const visit = store.selectors.getCurrentVisit(store.getState());
        if (visit) await store.dispatch(store.actions.updateVisits([{ ...visit, pricing: {} }]));
      }

      /** Only an insurer from the practice's list can be asked; any other record passes. */
      async checkInsuranceEligibilityAction(args: EligibilityCheck): Promise<EligibilityOutcome> {
        checkRequiredArguments('checkInsuranceEligibility', ['insuranceData', 'user', 'practiceID'], args);
        const { insuranceData: insurance, user, practiceID, requiresValidatedInsurance } = args;
        const services = { app: this.getApp(), store: this.getStore() };
        if (insurance.no_insurance || !insurance.trading_partner_id) {
          await markInsurance(services, user.id);
          return { success: true };
        }
        try {
          const answer = await verifyInsurance(services, { insurance, userID: user.id, practiceID });
          return evaluateEligibility(this.getCurrentLocale(), answer, requiresValidatedInsurance);
        } catch (originalError) {
          return this.throwError('API', this.langTerm('error_while_trying_to_validate_insurance'), { originalError });
        }
      }

      /** A failure gives an empty list. */
      loadTradingPartnersAction(practiceID: Maybe<ID>, search?: Maybe<string>): Promise<TradingPartner[]> {
        return this.findTradingPartners(practiceID, search).catch(() => []);
      }

      /** The practice's insurers by label; a search looks among all insurers. */
      async findTradingPartners(practiceID: Maybe<ID>, search?: Maybe<string>): Promise<TradingPartner[]> {
        const partners = await this.requestTradingPartners(search ? undefined : (practiceID ?? undefined));
        const wanted = search?.toLowerCase() ?? '';
        const found = partners.filter(({ label }) => String(label).toLowerCase().includes(wanted));
        return sortItemsByKey('label', found);
      }

      /** Callers who ask for the same list share the request under way. */
      private requestTradingPartners(practiceID: ID | undefined): Promise<TradingPartner[]> {
        const request =
          this.pendingTradingPartners.get(practiceID) ??
          this.ombrixAPI('getTradingPartners', { practiceID }).finally(() =>
            this.pendingTradingPartners.delete(practiceID),
          );
        this.pendingTradingPartners.set(practiceID, request);
        return request;
      }

      async getVisitPriceAction(
        visit: VisitRecord,
        visitTypeID: Maybe<ID>,
        patientID: Maybe<ID>,
        providerID: Maybe<ID>,
      ): Promise<void> {
        const services = { app: this.getApp(), store: this.getStore() };
        await loadVisitPrice(services, visit, { visitTypeID, patientID, providerID });
      }
    },
);
