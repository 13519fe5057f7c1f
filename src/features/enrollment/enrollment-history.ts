import type { NavigationServices } from '#/component/navigation-services';

const ENROLLMENT_PAGES =
  /^(UserWelcomePage|DependentQuestionPage|PersonalInfoPage|GroupAddQuestionPage|InsurancePage)$/;

/** Whether enrollment has asked the person anything, as opposed to passing over all its pages. */
export function hasAnyEnrollmentPageBeenVisited(
  navigationService: Pick<NavigationServices, 'hasRouteBeenVisited'>,
): boolean {
  return navigationService.hasRouteBeenVisited({ flow: 'enrollment', page: ENROLLMENT_PAGES });
}
