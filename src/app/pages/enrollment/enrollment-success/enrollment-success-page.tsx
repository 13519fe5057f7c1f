/*
 * Greets the patient by practice name and shows a closing text, which the practice may have
 * replaced with its own. The resolved state supplies the practice and that text, and render
 * combines them with the translated defaults. The continue button first runs the welcome action
 * and then goes to the next step.
 */
import type { ReactNode } from 'react';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { PageHeader } from '#/app/components/page-header/page-header';
import { VerbiageView } from '#/app/components/verbiage-view/verbiage-view';
import { pageFactory } from '#/app/pages/page-factory';
import type { ResolveArgs } from '#/core/component/store-binding';
import { UserActions } from '#/mixins/user-actions';
import { enrollmentSuccessRoutes } from './enrollment-success-routes';

/**
 * Kept outside the class so that every render passes the same object; as const keeps 'center' a
 * literal type.
 */
const CENTRED = { body: { textAlign: 'center' } } as const;

/** Ends a patient's enrollment. */
export const EnrollmentSuccessPage = pageFactory(
  'EnrollmentSuccessPage',
  { mixins: [UserActions], navigation: enrollmentSuccessRoutes },
  ({ Parent }) =>
    class EnrollmentSuccessPage extends Parent {
      override resolveState(args: ResolveArgs) {
        // The parent's state is spread first, so the two keys added here win over any of the same
        // name.
        return {
          ...super.resolveState(args),
          currentPractice: args.selectors.getCurrentPractice(args.state),
          customPageVerbiage: args.selectors.getVerbiageValue<string>(args.state, 'registration_success'),
        };
      }

      /**
       * The order matters: navigation waits for the welcome action, and if that rejects the
       * patient stays on this page.
       */
      async onNext(): Promise<void> {
        // Without a user in state the action still runs, with undefined as the id.
        await this.runNamedAction('welcome', this.getState('user')?.id);
        await this.navigateNext();
      }

      /**
       * Hands over both texts, the practice's own and the translated description as its alternate,
       * and leaves the choice to VerbiageView.
       */
      renderCustomizablePageDescription(): ReactNode {
        return (
          <ContainerView style={this.style('defaultPaddingLR')}>
            <VerbiageView
              verbiage={this.getState('customPageVerbiage')}
              alternateText={this.langTerm('enrollment_success_description')}
              bodyStyle={CENTRED}
              autoHeight
            />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        // While no practice is known its name is an empty string, so the title never contains the
        // word undefined.
        const pageTitle = this.langTerm('welcome_to_practice', {
          practiceName: this.getState('currentPractice')?.name ?? '',
        });
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...this.getPageHeaderProps({ pageIcon: 'trophy', pageTitle })} />
            {this.renderCustomizablePageDescription()}
            <NavigationButtons vertical>
              <Button eventID="continue" testID="continue" caption={this.langTerm('continue')} onPress={this.onNext} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
