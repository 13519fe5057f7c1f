import type { ReactNode } from 'react';
import type { ResolveArgs } from '#/component/store-binding';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { UserActions } from '#/ui/people/user-actions';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { enrollmentSuccessRoutes } from './enrollment-success-routes';

const CENTRED = { body: { textAlign: 'center' } } as const;

/** Ends a patient's enrollment. */
export const EnrollmentSuccessPage = pageFactory(
  'EnrollmentSuccessPage',
  { mixins: [UserActions], navigation: enrollmentSuccessRoutes },
  ({ Parent }) =>
    class EnrollmentSuccessPage extends Parent {
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          currentPractice: args.selectors.getCurrentPractice(args.state),
          customPageVerbiage: args.selectors.getVerbiageValue<string>(args.state, 'registration_success'),
        };
      }

      async onNext(): Promise<void> {
        await this.runNamedAction('welcome', this.getState('user')?.id);
        await this.navigateNext();
      }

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
