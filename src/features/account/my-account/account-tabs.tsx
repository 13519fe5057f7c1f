import type { ReactElement } from 'react';
import { View } from 'react-native';
import { isOwnerUser, isPatientUser, isProviderUser, isSchedulerUser } from '#/core/domain/roles';
import type { IconName } from '#/core/icons/icon-map';
import type { UserRecord } from '#/core/records/user';
import { CreditCardPanel } from '#/features/billing/credit-card-panel/credit-card-panel';
import {
  AllergiesMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
} from '#/features/history/medical-info-panels/medical-info-panels';
import { InsuranceForm } from '#/features/insurance/insurance-form/insurance-form';
import { InsurancePanel, type InsurancePanelProps } from '#/features/insurance/insurance-panel/insurance-panel';
import { PharmacySearchPanel } from '#/features/pharmacy/pharmacy-search-panel/pharmacy-search-panel';
import { AvailabilityPanel } from '#/features/scheduling/availability-panel/availability-panel';
import type { TextTermKey } from '#/locales/terms';
import type { Selectors, StoreState } from '#/store/data-store';
import type { ButtonDefinitions } from '#/ui/toolkit/buttons/buttons-helper';
import { MyBioPanel } from '../biography/my-bio-panel';
import { NotificationsPanel } from '../notifications/notifications-panel';
import { PersonalInfoPanel } from '../personal-info-panel/personal-info-panel';
import { PracticeInfoPanel } from '../practice-info-panel/practice-info-panel';
import { ReportsPanel } from '../reports/reports-panel';
import { SettingsPanel } from '../settings/settings-panel';

export interface AccountViewer {
  user: UserRecord;
  state: StoreState;
  selectors: Selectors;
}

/** A part of the account area: an entry of its list, which opens a panel. */
export interface AccountTab {
  id: string;
  caption: TextTermKey;
  description: TextTermKey;
  icon: IconName;
  testID: string;
  /** The panel fills the screen and scrolls by itself. */
  fillsScreen?: boolean;
  isShown: (viewer: AccountViewer) => boolean;
  renderPanel: (user: UserRecord, options: { requiresValidatedInsurance: boolean }) => ReactElement;
}

type Test = AccountTab['isShown'];

const everybody: Test = () => true;
const patients: Test = ({ user }) => isPatientUser(user);
const providers: Test = ({ user }) => isProviderUser(user);
const keepersOfCalendars: Test = ({ user }) => isProviderUser(user) || isSchedulerUser(user);

/** The panel begins with a text. */
const BELOW_THE_HEADER = { paddingTop: 12 };
const NO_BACK_BUTTON: InsurancePanelProps['buttonProps'] = { back: { shouldShow: () => false } };

/** The patient may decline insurance, unless the practice requires a policy. */
const withNoInsurance: InsurancePanelProps['fields'] = (definitions, ...context) => {
  const form = context.at(-1);
  if (!(form instanceof InsuranceForm.getComponentClass())) return definitions;
  return [form.getNoInsuranceCheckboxFieldDefinition(), ...definitions];
};

const lastOnly = (buttons: ButtonDefinitions) => buttons.slice(-1);

function healthTab(
  item: string,
  tab: Pick<AccountTab, 'id' | 'caption' | 'description' | 'icon' | 'testID'>,
  Panel: typeof AllergiesMedicalInfoPanel | typeof MedicationsMedicalInfoPanel,
): AccountTab {
  return {
    ...tab,
    isShown: (viewer) => patients(viewer) && viewer.selectors.isHealthRecordRequired(viewer.state, item),
    renderPanel: (user) => (
      <View>
        <Panel patient={user} editMode={false} formButtonDirection="horizontal" currentFlow="account" />
      </View>
    ),
  };
}

/** In the order of the list. */
export const ACCOUNT_TABS: readonly AccountTab[] = [
  {
    id: 'personal-info',
    caption: 'personal_info',
    description: 'your_personal_details',
    icon: 'user-profile-circle',
    testID: 'personalInfoSection',
    isShown: everybody,
    renderPanel: (user) => <PersonalInfoPanel user={user} columns={2} />,
  },
  {
    id: 'insurance',
    caption: 'insurance',
    description: 'manage_your_insurance_info',
    icon: 'shield',
    testID: 'insuranceSection',
    isShown: (viewer) => patients(viewer) && viewer.selectors.isInsuranceRequired(viewer.state),
    renderPanel: (user, { requiresValidatedInsurance }) => (
      <InsurancePanel
        user={user}
        style={BELOW_THE_HEADER}
        buttonProps={NO_BACK_BUTTON}
        fields={requiresValidatedInsurance ? undefined : withNoInsurance}
      />
    ),
  },
  healthTab(
    'allergies',
    {
      id: 'allergies',
      caption: 'allergies',
      description: 'update_your_allergies',
      icon: 'allergies',
      testID: 'allergiesSection',
    },
    AllergiesMedicalInfoPanel,
  ),
  healthTab(
    'medications',
    {
      id: 'medications',
      caption: 'medications',
      description: 'update_your_medications',
      icon: 'pill-bottle',
      testID: 'medicationsSection',
    },
    MedicationsMedicalInfoPanel,
  ),
  healthTab(
    'conditions',
    {
      id: 'conditions',
      caption: 'conditions',
      description: 'update_your_conditions',
      icon: 'heart-pulse',
      testID: 'conditionsSection',
    },
    CurrentConditionsMedicalInfoPanel,
  ),
  healthTab(
    'procedures',
    {
      id: 'procedures',
      caption: 'procedures',
      description: 'update_your_procedures',
      icon: 'blood-infusion',
      testID: 'proceduresSection',
    },
    MedicalProceduresMedicalInfoPanel,
  ),
  healthTab(
    'family_history',
    {
      id: 'family-history',
      caption: 'family_history',
      description: 'update_your_family_history',
      icon: 'family',
      testID: 'familyHistorySection',
    },
    FamilyHistoryMedicalInfoPanel,
  ),
  healthTab(
    'questions',
    {
      id: 'questionnaire',
      caption: 'questionnaire',
      description: 'update_your_health_questionnaire',
      icon: 'list-with-bullets',
      testID: 'questionnaireSection',
    },
    MedicalQuestionnaireMedicalInfoPanel,
  ),
  {
    id: 'pharmacy',
    caption: 'pharmacy',
    description: 'update_your_preferred_pharmacy',
    icon: 'shop',
    testID: 'pharmacySection',
    fillsScreen: true,
    isShown: (viewer) => patients(viewer) && viewer.selectors.isEprescribeRequired(viewer.state),
    renderPanel: () => (
      <PharmacySearchPanel verticalLayout={false} confirmSelection={false} hidePharmacyInfo buttons={lastOnly} />
    ),
  },
  {
    id: 'payments',
    caption: 'payment_method',
    description: 'manage_your_payment_method',
    icon: 'currency-dollar',
    testID: 'paymentsSection',
    isShown: (viewer) => patients(viewer) && viewer.selectors.isBillingRequired(viewer.state),
    renderPanel: (user) => <CreditCardPanel userID={user.id} />,
  },
  {
    id: 'biography',
    caption: 'biography',
    description: 'tell_patients_about_yourself',
    icon: 'personal-file',
    testID: 'myBioSection',
    isShown: providers,
    renderPanel: () => <MyBioPanel />,
  },
  {
    id: 'practice',
    caption: 'practice',
    description: 'your_practice_details',
    icon: 'practice',
    testID: 'practiceSection',
    isShown: (viewer) => providers(viewer) && isOwnerUser(viewer.user),
    renderPanel: () => <PracticeInfoPanel />,
  },
  {
    id: 'availability',
    caption: 'availability',
    description: 'set_your_schedule',
    icon: 'calendar',
    testID: 'availabilitySection',
    fillsScreen: true,
    isShown: keepersOfCalendars,
    renderPanel: () => <AvailabilityPanel />,
  },
  {
    id: 'notifications',
    caption: 'notifications',
    description: 'manage_your_notifications',
    icon: 'bell',
    testID: 'notificationsSection',
    isShown: providers,
    renderPanel: () => <NotificationsPanel />,
  },
  {
    id: 'reports',
    caption: 'reports',
    description: 'run_your_reports',
    icon: 'plans',
    testID: 'reportsSection',
    isShown: (viewer) => keepersOfCalendars(viewer) && viewer.user.has_reports_role === true,
    renderPanel: () => <ReportsPanel />,
  },
  {
    id: 'settings',
    caption: 'settings',
    description: 'your_account_settings',
    icon: 'settings',
    testID: 'settingsSection',
    isShown: everybody,
    renderPanel: () => <SettingsPanel />,
  },
];
