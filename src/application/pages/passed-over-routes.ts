import type { RouteRequest } from '#/component/navigation-services';
import type { FlowName, PageName } from '#/component/route-names';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { findRoute, registerRoute } from '#/navigation/route-registry';

// Steps that flows lead through although the app has no page for them. Remove a line when its page is written.

function passOver(flows: FlowName[], page: PageName, next: RouteRequest, firstInFlow = false): void {
  for (const flow of flows) if (!findRoute(flow, page)) registerRoute({ flow, page, next, firstInFlow });
}

/** For a role's home flow without a page: its people read that they need the desktop. */
function sendToDesktop(flow: FlowName, page: PageName): void {
  if (findRoute(flow)) return;
  registerRoute({
    flow,
    page,
    firstInFlow: true,
    willMount: ({ app }) => {
      const message = langTerm(app.getLocale() ?? DEFAULT_LOCALE, 'page_not_supported_on_mobile');
      return { ...LOGIN_ROUTE, reset: true, toast: { type: 'error', message } };
    },
  });
}

sendToDesktop('advocateHome', 'AdvocateNewPatientPage');
sendToDesktop('shopping-cart', 'MobileNotSupportedPage');

const ENROLLING: FlowName[] = ['enrollment', 'addDependent', 'addDependentMyAccount', 'updateDependent'];
const REQUESTING: FlowName[] = ['requestVisit', 'scheduleVisit', 'confirmVisit', 'editVisit'];

passOver(['enrollment'], 'GroupAddQuestionPage', { page: 'ChangeTimezonePage', reset: true });

passOver(ENROLLING, 'AddInsuranceQuestionPage', { page: 'InsurancePage', props: { mode: 'insuranceForm' } });
passOver(ENROLLING, 'InsurancePage', { page: 'EnrollmentSuccessPage', reset: true });
passOver(['requestVisitInsurance'], 'InsurancePage', { flow: 'requestVisit', reset: true }, true);

passOver(REQUESTING, 'GeneralAllergiesQuestionPage', { page: 'GeneralAllergiesPage' });
passOver(REQUESTING, 'GeneralAllergiesPage', { page: 'MedicationAllergiesQuestionPage' });
passOver(REQUESTING, 'MedicationAllergiesQuestionPage', { page: 'MedicationAllergiesPage' });
passOver(REQUESTING, 'MedicationAllergiesPage', { page: 'MedicalConditionsQuestionPage' });
passOver(REQUESTING, 'MedicalConditionsQuestionPage', { page: 'MedicalConditionsPage' });
passOver(REQUESTING, 'MedicalConditionsPage', { page: 'FamilyHistoryQuestionPage' });
passOver(REQUESTING, 'FamilyHistoryQuestionPage', { page: 'FamilyHistoryPage' });
passOver(REQUESTING, 'FamilyHistoryPage', { page: 'MedicationsQuestionPage' });
passOver(REQUESTING, 'MedicationsQuestionPage', { page: 'MedicationsPage' });
passOver(REQUESTING, 'MedicationsPage', { page: 'ProceduresQuestionPage' });
passOver(REQUESTING, 'ProceduresQuestionPage', { page: 'ProceduresPage' });
passOver(REQUESTING, 'ProceduresPage', { page: 'MiscQuestionsPage' });
passOver(REQUESTING, 'MiscQuestionsPage', { page: 'PharmacySearchPage' });

passOver(REQUESTING, 'PharmacySearchPage', { page: 'CreditCardPage' });

passOver(REQUESTING, 'CreditCardPage', { page: 'VisitConfirmationPage' });
