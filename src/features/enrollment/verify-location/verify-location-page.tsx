import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { hasProviderAsPrimaryRole, isPatientUser } from '#/core/domain/roles';
import { getStateName, stateList, type USState } from '#/core/domain/us-states';
import type { ID } from '#/core/records/id';
import type { PracticeRecord } from '#/core/records/practice';
import { SessionEndedError } from '#/core/session-ended-error';
import { get } from '#/core/utils/records';
import { escapeValidatorValue } from '#/core/validation/specification';
import { type Locale, langTerm } from '#/locales/terms';
import type { EntryArgs } from '#/navigation/route-entry';
import { platform } from '#/phone/device/platform';
import { links } from '#/phone/links/links';
import { locate } from '#/phone/location/locate';
import { POSITION_ERROR } from '#/phone/location/position-error';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { Form } from '#/ui/fields/form/form';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { verifyLocationPageStyles } from './verify-location-page-styles';

const POSITION_TIME_LIMIT = 20_000;

interface StatedLocation {
  state_code: string;
  agree?: boolean;
  /** What the patient attested, or what was detected. */
  text: string;
}

function listServedStates(practice: PracticeRecord | undefined): USState[] {
  const served = practice?.locations_served;
  if (served?.asterisk) return stateList;
  return (served?.state ?? []).map((state) => ({ state, name: getStateName(state) ?? state }));
}

function joinNames(names: string[], locale: Locale): string {
  return names
    .map((name, index) => (index > 0 && index === names.length - 1 ? langTerm(locale, 'and_name', { name }) : name))
    .join(', ');
}

function mustVerifyLocation({ direction, state, selectors }: EntryArgs): boolean {
  const user = selectors.getCurrentUser(state);
  const practice = selectors.getCurrentPractice(state);
  if (direction === 'back' || !isPatientUser(user)) return false;
  return Boolean(practice?.always_geoblock || (user?.is_location_blocked && listServedStates(practice).length > 0));
}

/** A patient confirms being in a state that the practice serves: by their word, or where required by their position. */
export const VerifyLocationPage = pageFactory(
  'VerifyLocationPage',
  {
    styles: verifyLocationPageStyles,
    navigation: {
      enrollment: {
        area: 'geoblock',
        sideMenuItem: false,
        hasSideMenu: false,
        next: { page: 'UserWelcomePage', reset: true },
        shouldMount: mustVerifyLocation,
      },
    },
  },
  ({ Parent }) =>
    class VerifyLocationPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const currentPractice = args.selectors.getCurrentPractice(args.state);
        return {
          ...super.resolveState(args),
          ...this.getState<{ selectedState: string | null; locationCheckFailed: boolean }>({
            selectedState: currentPractice?.locations_served?.state?.[0] ?? null,
            locationCheckFailed: false,
          }),
          user: args.selectors.getCurrentUser(args.state),
          currentPractice,
          forceGeoBlock: Boolean(currentPractice?.always_geoblock),
          allLocations: Boolean(currentPractice?.locations_served?.asterisk),
          needsGPS: platform.isIOS() && /^mmj$/i.test(currentPractice?.kind ?? ''),
        };
      }

      getServedStates(): USState[] {
        const served = this.memoize(listServedStates, this.getState('currentPractice'));
        // A practice that asks everybody but lists no state would otherwise let nobody past.
        return served.length > 0 ? served : stateList;
      }

      async updateLocationAction(userID: ID | undefined, location: StatedLocation): Promise<void> {
        const data = { ...location, countryCode: 'US', practice_id: this.getState('currentPractice')?.id };
        const answer = await this.ombrixAPI('userSetLocationOverride', { userID, data });

        const { actions, dispatch, getState, selectors } = this.getStore();
        const mayServe = (id: ID) => answer.practice_members_ids?.some((memberID) => isSameID(memberID, id));
        const unlicensed = selectors
          .getAllUsers(getState())
          .filter((user) => hasProviderAsPrimaryRole(user) && !mayServe(user.id));
        void dispatch(actions.updateUsers(unlicensed, true));
        await dispatch(actions.updateSessionSelectedState(location.state_code));
      }

      /** The state's code. Asks the device itself: a remembered position or the network's would prove nothing. */
      async getCurrentLocationFromGPSAction(): Promise<string> {
        const { latitude: lat, longitude: lng } = await this.getAPI().withinSession(locate(POSITION_TIME_LIMIT));
        const address = await this.mapsAPI('getAddressByLatLng', { lat, lng }).catch(() => undefined);
        if (!address?.state) throw new Error('No States found');
        return address.state;
      }

      async setLocation(): Promise<void> {
        const { state_code, agree } = await this.getFormData<Omit<StatedLocation, 'text'>>();
        const text = this.langTerm('confirm_iam_in_us_state', { stateCode: state_code });
        await this.runNamedAction('updateLocation', this.getState('user')?.id, { state_code, agree, text });
        await this.navigateNext();
      }

      async verifyLocation(): Promise<void> {
        try {
          const code = await this.runNamedAction('getCurrentLocationFromGPS');
          if (!this.getServedStates().some(({ state }) => state === code)) {
            this.setState({ locationCheckFailed: true });
            return;
          }
          const text = this.langTerm('location_autodetected_to_state', { currentState: code });
          await this.runTransitionAction('updateLocation', this.getState('user')?.id, { state_code: code, text });
        } catch (error) {
          if (error instanceof SessionEndedError) return;
          this.offerWayOut(get(error, 'code'));
          return;
        }
        await this.navigateNext();
      }

      offerWayOut(errorCode: unknown): void {
        if (errorCode === POSITION_ERROR.permissionDenied) {
          this.showConfirmModal({
            title: this.langTerm('location_service_disabled'),
            message: this.langTerm('location_service_disabled_description'),
            onConfirm: () => links.openSettings(),
          });
          return;
        }
        const otherTitle = errorCode === POSITION_ERROR.timeout ? 'timeout' : 'unknown_error';
        this.showConfirmModal({
          title: this.langTerm(errorCode === POSITION_ERROR.unavailable ? 'location_detection_failed' : otherTitle),
          message: this.langTerm('would_you_like_try_again'),
          // Not waited for, so that this question has closed when the next one opens.
          onConfirm: () => this.runHandler(this.verifyLocation),
        });
      }

      onCheckAgain(): void {
        this.setState({ locationCheckFailed: false });
      }

      /** The only way out for somebody in a state that isn't served. */
      onLogout(): Promise<void> {
        return this.logout();
      }

      onStateChange(code: unknown): void {
        this.setState({ selectedState: typeof code === 'string' ? code : null });
      }

      getDescription(): string {
        const { needsGPS, locationCheckFailed, forceGeoBlock, currentPractice } = this.getState();
        if (locationCheckFailed) {
          const names = this.getServedStates().map(({ name }) => name);
          const stateWord = this.langTerm(names.length === 1 ? 'us_state' : 'us_states');
          return this.langTerm('sorry_no_location_served_apple', {
            stateWord,
            stateList: joinNames(names, this.getCurrentLocale()),
          });
        }
        if (needsGPS) return this.langTerm('check_location_permission_apple');
        if (forceGeoBlock) return this.langTerm('where_you_be_located_at_visit_time');
        return this.langTerm('practice_location_not_licensed', { practiceName: currentPractice?.name ?? '' });
      }

      renderForm(): ReactNode {
        const { selectedState, forceGeoBlock, allLocations } = this.getState();
        const attestation = forceGeoBlock ? 'attest_i_am_us_state' : 'confirm_iam_in_us_state';
        return (
          <Form ref={this.setFormReference}>
            <SelectBoxField
              field="state_code"
              caption={this.langTerm('licensed_state')}
              testID="stateSelect"
              options={this.getServedStates()}
              displayField="name"
              valueField="state"
              value={selectedState}
              validate="required"
              canClear={false}
              onChange={this.onStateChange}
            />
            {!allLocations && !forceGeoBlock && (
              <AdvancedText style={this.style('notice')}>{this.langTerm('did_not_find_your_state')}</AdvancedText>
            )}
            <CheckBoxField
              field="agree"
              caption={this.langTerm(attestation, { stateCode: getStateName(selectedState) ?? selectedState ?? '…' })}
              testID="confirmCheckBox"
              validate={`required(message:${escapeValidatorValue(this.langTerm('confirm_youare_in_location'))})`}
            />
          </Form>
        );
      }

      renderButton(): ReactNode {
        const { needsGPS, locationCheckFailed } = this.getState();
        const isWaiting = this.isWaiting();
        const busy = { disabled: isWaiting, waiting: isWaiting };
        if (!needsGPS) {
          return (
            <Button
              {...busy}
              eventID="setLocation"
              testID="continue"
              caption={this.langTerm('continue')}
              onPress={this.setLocation}
            />
          );
        }
        const id = locationCheckFailed ? 'checkLocationAgain' : 'verifyLocation';
        return (
          <Button
            {...busy}
            eventID={id}
            testID={id}
            caption={this.langTerm(locationCheckFailed ? 'check_my_location_again' : 'verify_my_location')}
            onPress={locationCheckFailed ? this.onCheckAgain : this.verifyLocation}
          />
        );
      }

      override render(): ReactNode {
        const { needsGPS, forceGeoBlock } = this.getState();
        const header = this.getPageHeaderProps({
          pageIcon: 'map-travel-world',
          pageTitle: this.langTerm('confirm_your_location'),
          pageDescription: this.getDescription(),
          pageDescriptionStyle: this.style(
            'pageDescriptionText',
            forceGeoBlock && !needsGPS && 'forcedGeoblockDescription',
          ),
        });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...header} />
            {!needsGPS && this.renderForm()}
            <NavigationButtons vertical>
              {this.renderButton()}
              <Button type="link" eventID="logout" caption={this.langTerm('logout')} onPress={this.onLogout} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
