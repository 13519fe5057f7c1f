import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { getStateName, stateList } from '#/core/domain/us-states';
import { Form } from '#/ui/fields/form/form';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';

/** Chooses the state in which the practice search looks. */
export const PatientAddressPage = pageFactory(
  'PatientAddressPage',
  {
    navigation: {
      practiceOrgs: {
        area: 'patientAddress',
        title: { term: 'find_a_provider' },
        hasSideMenu: true,
        next: { page: 'SelectPracticePage', reset: true },
      },
    },
  },
  ({ Parent }) =>
    class PatientAddressPage extends Parent {
      override resolveState(args: ResolveArgs) {
        const selectedState = args.selectors.getCurrentSessionOrCurrentUserAddressState(args.state);
        return { ...super.resolveState(args), selectedState };
      }

      async selectState(code: string): Promise<void> {
        const { actions, dispatch } = this.getStore();
        await dispatch(actions.updateSessionSelectedState(code));
      }

      async setCurrentStateAction(): Promise<void> {
        const { latitude: lat, longitude: lng } = await this.mapsAPI('getCurrentGeolocation');
        const { state } = await this.mapsAPI('getAddressByLatLng', { lat, lng });
        if (!state || !getStateName(state)) throw new Error(this.langTerm('no_state_for_address'));
        await this.selectState(state);
      }

      async onContinue(): Promise<void> {
        const { state } = await this.getFormData<{ state: string }>();
        await this.selectState(state);
        await this.navigateNext();
      }

      async onUseCurrentLocation(): Promise<void> {
        await this.runTransitionAction('setCurrentState');
        await this.navigateNext();
      }

      override render(): ReactNode {
        const isWaiting = this.isWaiting();
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader
              {...this.getPageHeaderProps(
                { pageDescription: this.langTerm('choose_state_to_find_providers') },
                this.props,
              )}
            />
            <Form ref={this.setFormReference}>
              <SelectBoxField
                field="state"
                name="address-level1"
                caption={this.langTerm('state')}
                options={stateList}
                displayField="name"
                valueField="state"
                value={this.getState('selectedState')}
                validate="required"
              />
            </Form>
            <NavigationButtons vertical>
              <Button
                eventID="continue"
                caption={this.langTerm('continue')}
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={this.onContinue}
              />
              <Button
                type="link"
                eventID="useCurrentLocation"
                caption={this.langTerm('use_my_current_location')}
                disabled={isWaiting}
                disableWaiting
                onPress={this.onUseCurrentLocation}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
