import { DEFAULT_LOCALE } from '#/locales/terms';
import type { StepTaker } from '#/ui/visits/visit-step';
import type { StandInApplication } from './stand-in-application';

/** What a component lends to the functions that change a visit. */
export function createStepTaker(app: StandInApplication): StepTaker {
  return {
    getAPI: () => app.api,
    getStore: () => app.store,
    getCurrentLocale: () => DEFAULT_LOCALE,
    showConfirmModal: app.showConfirmModal,
    popToast: app.popToast,
  };
}
