import type { ReactNode } from 'react';
import { View } from 'react-native';
import { getPracticeSignInTOS } from '#/core/domain/consent';
import { buildPlainTOSAgreements, buildTOSAgreementsComponents } from '#/ui/fields/agreements/tos-agreements';
import { Form } from '#/ui/fields/form/form';
import { Logo } from '#/ui/frame/logo/logo';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

const entry = {
  area: 'login',
  authorizationRequired: false,
  beforeNavigateFrom({ app, store, direction }) {
    // The password was kept for this page alone.
    void store.dispatch(store.actions.updateSessionCurrentUserAuthData(null));
    if (direction === 'back') void app.leavePractice();
  },
} satisfies PageEntry;

/** Somebody from outside the practice accepts its terms, and the refused sign-in is sent again with that consent. */
export const NotBelongToPracticePage = pageFactory(
  'NotBelongToPracticePage',
  { navigation: { auth: entry } },
  ({ Parent }) =>
    class NotBelongToPracticePage extends Parent {
      async addPractice(): Promise<void> {
        await this.validateFormData();
        const practice = this.getState('currentPractice');
        const refused = this.getStore().getState().data.session.currentUserAuthData;
        await this.runTransitionAction('login', {
          email: refused?.email,
          password: refused?.password,
          sessionToken: refused?.secure_authentication_token,
          consent: { content: buildPlainTOSAgreements(getPracticeSignInTOS(practice)), practice_id: practice?.id },
        });
      }

      override onBack(): Promise<unknown> {
        // After a link there is nothing to go back to.
        if (!this.canNavigateBack()) void this.getApp().leavePractice();
        return super.onBack();
      }

      override render(): ReactNode {
        const terms = getPracticeSignInTOS(this.getState('currentPractice'));
        const isWaiting = this.isWaiting();
        return super.render(
          <ContainerView layoutContext="main">
            <Logo />
            <View style={this.style('form')}>
              <Form ref={this.setFormReference} style={this.style('tosContainer')}>
                {buildTOSAgreementsComponents(terms, 'auth', undefined, this.getTOSVerbiageViewProps())}
              </Form>
              {this.renderFormButton({
                caption: this.langTerm('continue'),
                eventID: 'addPractice',
                disabled: isWaiting,
                waiting: isWaiting,
                onPress: this.addPractice,
              })}
            </View>
            {this.renderLinkUnderForm({
              caption: this.langTerm('cancel'),
              eventID: 'cancelAddPractice',
              disabled: isWaiting,
              onPress: this.onBack,
            })}
          </ContainerView>,
        );
      }
    },
);
