import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { escapeValidatorValue } from '#/core/validation/specification';
import { YesNoField } from '#/ui/fields/yes-no/yes-no-field';
import type { ButtonProps } from '#/ui/toolkit/buttons/button/button-props';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { PageHeader } from '#/ui/toolkit/layout/page-header/page-header';
import { AccountBasePage, accountBasePageStyles } from './account-base-page';
import type { AnyBasePage, PageProps } from './base-page';
import type { basePageStyles } from './base-page-styles';
import { EnrollmentBasePage, enrollmentBasePageStyles } from './enrollment-base-page';

export interface QuestionPageProps extends PageProps {
  /** Shows a spinner with `loadingMessage` in place of the question. */
  waiting?: boolean;
  loadingMessage?: string;
  onYes?: () => unknown;
  onNo?: () => unknown;
}

/** A title and a description with a Yes and a No button. Pages override `onYes` and `onNo`. */
function makeQuestionBasePage(name: string, parent: AnyBasePage, parentStyles: typeof basePageStyles) {
  const styles = ombrixStyleFactory((theme) => {
    const space = theme.DEFAULT_PADDING;
    return {
      containerStyle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
      loaderContainer: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: space },
      pageHeader: { alignSelf: 'stretch', paddingBottom: 1.25 * space },
      buttonContainer: {
        alignSelf: 'stretch',
        tablet: { paddingLeft: theme.DEFAULT_TABLET_PADDING, paddingRight: theme.DEFAULT_TABLET_PADDING },
      },
      pageButton: { minWidth: theme.DEFAULT_BUTTON_WIDTH, largeLetters: { minWidth: 0 } },
      yesNoButtonWrapper: {
        paddingTop: 0,
        paddingRight: 0,
        paddingBottom: 0,
        paddingLeft: 0,
        backgroundColor: 'transparent',
      },
      yesNoButtonContainer: { paddingTop: 0, paddingRight: space, paddingBottom: 0, paddingLeft: space },
      questionTitle: { fontSize: theme.FONT_SIZE_XLARGE, paddingTop: space },
      icon: { fontSize: theme.ICON_SIZE_XLARGE / 2 },
    };
  }, parentStyles);

  return componentFactory(
    name,
    ({ Parent }) =>
      class QuestionBasePage extends Parent {
        declare readonly props: QuestionPageProps;
        override styleSheet = styles;

        onYes(): unknown {
          return this.callProvidedCallback('onYes');
        }

        onNo(): unknown {
          return this.callProvidedCallback('onNo');
        }

        onChange(answer: unknown): void {
          // The next page may have much to load.
          this.runHandler(() => this.waitOn('answer', () => (answer ? this.onYes() : this.onNo())));
        }

        override renderGoBackButton(force?: boolean, ...overrides: (ButtonProps | null | undefined)[]): ReactNode {
          return super.renderGoBackButton(force, { type: 'link', theme: 'dark' }, ...overrides);
        }

        renderQuestion(): ReactNode {
          return (
            <>
              <PageHeader {...this.getPageHeaderProps()} />
              <ContainerView style={this.style('buttonContainer')}>
                <YesNoField
                  field="answer"
                  validate={`required(message:${escapeValidatorValue(this.langTerm('please_select_either_yes_or_no'))})`}
                  wrapperStyle={this.style('yesNoButtonWrapper')}
                  containerStyle={this.style('yesNoButtonContainer')}
                  buttonInternalContainerStyle={this.style('pageButton')}
                  waiting={this.isWaiting()}
                  onChange={this.onChange}
                />
              </ContainerView>
            </>
          );
        }

        override render(): ReactNode {
          const { waiting, loadingMessage } = this.props;
          return super.render(
            <ContainerView layoutContext="main" style={this.style('pageStyle')}>
              <ContainerView style={this.style('containerStyle')}>
                {waiting ? (
                  <LoadingSpinner
                    size="large"
                    containerStyle={this.style('loaderContainer')}
                    message={loadingMessage}
                  />
                ) : (
                  this.renderQuestion()
                )}
              </ContainerView>
            </ContainerView>,
          );
        }
      },
    parent,
  );
}

export const AccountQuestionBasePage = makeQuestionBasePage(
  'AccountQuestionBasePage',
  AccountBasePage,
  accountBasePageStyles,
);
export const EnrollmentQuestionBasePage = makeQuestionBasePage(
  'EnrollmentQuestionBasePage',
  EnrollmentBasePage,
  enrollmentBasePageStyles,
);
