import type { ReactNode } from 'react';
import { REQUEST_FLOWS } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { EntryArgs } from '#/navigation/route-entry';
import { reload } from '#/store/reload';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { FULL_PAGE_NO_SCROLLING } from '#/ui/frame/base-pages/base-page-styles';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { isClosed } from '../pharmacies';
import { PharmacyActions } from '../pharmacy-actions';
import { PharmacySearchPanel } from '../pharmacy-search-panel/pharmacy-search-panel';

const pharmacySearchPageStyles = ombrixStyleFactory(() => FULL_PAGE_NO_SCROLLING);

const NO_BUTTONS = [] as const;

const asksForPharmacy = ({ direction, force, state, selectors }: EntryArgs): boolean =>
  force ||
  (selectors.isEprescribeRequired(state) && (direction === 'back' || !selectors.getCurrentUserPharmacy(state)));

const requestEntry = {
  area: 'requestForm',
  title: { term: 'add_pharmacy' },
  openTo: 'enrolled',
  about: 'request',
  next: { page: 'CreditCardPage' },
  shouldMount: asksForPharmacy,
} satisfies PageEntry;

/** The choice of a pharmacy: the patient's own, or the one that a visit's prescriptions go to. */
export const PharmacySearchPage = pageFactory(
  'PharmacySearchPage',
  {
    styles: pharmacySearchPageStyles,
    mixins: [PharmacyActions],
    navigation: {
      account: {
        area: 'account',
        title: { term: 'pharmacy_search' },
        openTo: 'patients',
        sideMenuItem: ({ state, selectors, isPatient, isFlow }) =>
          !isFlow('enrollment') &&
          isPatient &&
          selectors.isEprescribeRequired(state) && { order: 30, icon: 'shop', title: { term: 'pharmacy' } },
      },
      prescribe: {
        pageType: 'provider-home',
        area: 'visitHistory',
        title: { term: 'edit_pharmacy' },
        openTo: 'staff',
        about: 'visit',
        firstInFlow: true,
      },
      requestVisit: requestEntry,
      scheduleVisit: requestEntry,
      confirmVisit: requestEntry,
      editVisit: { ...requestEntry, title: { term: 'edit_pharmacy' } },
    },
  },
  ({ Parent }) =>
    class PharmacySearchPage extends Parent {
      declare readonly props: PageProps;
      static defaultProps = { disableSceneScrolling: true };

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const resolved = super.resolveState(args);
        const recommendedID = selectors.getPreferenceValue<ID | null>(state, 'default_pharmacy', null);
        return {
          ...resolved,
          subject: resolved.patient,
          hasRecommendation: Boolean(recommendedID) && !isClosed(selectors.getPharmacy(state, recommendedID)),
        };
      }

      onPharmacySaved(): Promise<unknown> {
        return this.isCurrentFlow('prescribe') ? this.navigateBack() : this.navigateNext();
      }

      /** Whoever comes back to the page, or opens it from the summary, may leave all as it is. */
      private hasPharmacy(): boolean {
        const { patient } = this.getState();
        const pharmacy = this.getStore(({ state, selectors }) => selectors.getUserPharmacy(state, patient));
        return Boolean(pharmacy) && !isClosed(pharmacy);
      }

      async skipPharmacyAction(patient: UserRecord | undefined): Promise<void> {
        // One may have been chosen on another device, and would give way to the recommended one.
        await reload(this, async () => (await this.ombrixAPI('getUser', {})).data);
        if (!this.hasPharmacy()) await this.savePharmacyAction(patient, { skip: true });
      }

      async onSkip(): Promise<void> {
        if (!this.hasPharmacy()) await this.runTransitionAction('skipPharmacy', this.getState('patient'));
        await this.navigateNext();
      }

      private renderSkipButton(): ReactNode {
        const hasPharmacy = this.hasPharmacy();
        const canSkip = hasPharmacy || this.getState('hasRecommendation');
        if (!canSkip || !this.isCurrentFlow(REQUEST_FLOWS)) return null;
        const isWaiting = this.isWaiting();
        return (
          <NavigationButtons vertical>
            <Button
              eventID="skipPharmacy"
              testID="skipPharmacy"
              theme="white"
              caption={this.langTerm(hasPharmacy ? 'continue' : 'skip')}
              waiting={isWaiting}
              disabled={isWaiting}
              onPress={this.onSkip}
            />
          </NavigationButtons>
        );
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <PharmacySearchPanel buttons={NO_BUTTONS} onPharmacySaved={this.onPharmacySaved} />
            {this.renderSkipButton()}
          </ContainerView>,
        );
      }
    },
);
