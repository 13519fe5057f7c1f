import type { API } from '#/api/api';
import { translatePrescriptionResponse } from '#/api/translators/prescriptions';
import type { HealthDocumentChange } from '#/api/vault/document-merge';
import type { HealthRecordReference } from '#/api/vault/health-records';
import type { ApplicationServices } from '#/component/application-services';
import { TypedValues } from '#/navigation/typed-values';
import type { DataStore } from '#/store/data-store';
import { TEST_FUN_FACTS } from './fixtures/test-fun-facts';
import { TEST_INSURERS } from './fixtures/test-insurance';
import { TEST_PRESCRIPTIONS } from './fixtures/test-prescriptions';
import { TEST_PROVIDERS } from './fixtures/test-users';
import { TEST_VISIT_TYPES } from './fixtures/test-visits';
import { sampleVault } from './sample-vault';

/** The service with some methods replaced, those named in `kept` as they are, and every other one doing nothing. */
function restrict<Service extends object>(
  service: Service,
  kept: readonly (keyof Service)[],
  replaced: { [Name in keyof Service]?: unknown } = {},
): Service {
  const keptNames = new Set<PropertyKey>(kept);
  return new Proxy(service, {
    get(target, name) {
      if (Object.hasOwn(replaced, name)) return Reflect.get(replaced, name);
      const member: unknown = Reflect.get(target, name);
      if (typeof member !== 'function') return typeof member === 'object' ? undefined : member;
      return keptNames.has(name) ? member.bind(target) : async () => undefined;
    },
  });
}

/** Only address searches go out: they belong to no account. */
function makeSandboxedAPI(api: API): API {
  const call = async (engine: string, route: string, ...args: unknown[]) => {
    if (engine === 'mapsAPI') return Reflect.apply(api.call, api, [engine, route, ...args]);
    if (route === 'getVisitTypeMemberships') return { data: { users: TEST_PROVIDERS } };
    if (route === 'getVisitTypes') return { data: { visit_types: TEST_VISIT_TYPES } };
    if (route === 'getPrescriptionsByVisitID')
      return translatePrescriptionResponse({ prescriptions: TEST_PRESCRIPTIONS });
    if (route === 'doseSpotGetMedicationStrength') return ['400 mg', '600 mg', '800 mg'];
    if (route === 'doseSpotFavoritesQuickSearch') return [];
    if (route === 'getTradingPartners') return TEST_INSURERS;
    if (route === 'getFunFacts') return TEST_FUN_FACTS;
    if (route === 'getVisits') return { visits: [] };
    if (route === 'getChatSession') return {};
    throw new Error('The demo sends nothing to the server');
  };
  return restrict(api, ['getErrorMessage'], { call, zemloxAPI: sampleVault });
}

/** Shows toasts and moves the focus like the real one, but signs nobody in or out, opens no page and sends nothing. */
export function makeSandboxedApplication(app: ApplicationServices, store: DataStore): ApplicationServices {
  const holder = { getStore: () => store };
  const api = makeSandboxedAPI(app.getAPI());
  const navigation = restrict(
    app.getNavigationService(),
    ['canNavigateBack', 'canShowPage', 'getCurrentRoute', 'getPageCaption'],
    { typedValues: new TypedValues() },
  );
  return restrict(
    app,
    [
      'getConfig',
      'getConfigManager',
      'getLocale',
      'getDeveloperSessionProp',
      'getCurrentPracticeHandle',
      'isSideBarOpen',
      'pushToast',
      'popToast',
      'popAllToasts',
      'popFailure',
      'showToastError',
      'focusNextComponent',
      'reportError',
    ],
    {
      getAPI: () => api,
      getNavigationService: () => navigation,
      getPushChannel: () => undefined,
      getHealthDocument: async (record: HealthRecordReference | null) =>
        record ? sampleVault.getPHIDocument(holder, record) : undefined,
      updateHealthDocument: async (record: HealthRecordReference | null, change?: HealthDocumentChange) =>
        record ? sampleVault.updatePHIDocument(holder, record, change) : undefined,
    },
  );
}
