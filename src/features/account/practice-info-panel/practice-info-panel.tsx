import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { PracticeDetails } from '#/ui/people/practice-details';
import { type ButtonDefinitions, ButtonsHelper, type ButtonsHelperProps } from '#/ui/toolkit/buttons/buttons-helper';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { panelBaseStyles } from '#/ui/toolkit/layout/panel-base/panel-base-styles';
import { PracticeInfoForm, type PracticeInfoFormProps } from './practice-info-form';

export interface PracticeInfoPanelProps
  extends PanelProps,
    ButtonsHelperProps,
    Omit<PracticeInfoFormProps, 'children' | 'practice' | 'formRef'> {
  /** Asked by Update: false saves nothing. */
  onUpdate?: (...press: unknown[]) => unknown;
}

export const practiceInfoPanelStyles = ombrixStyleFactory(
  () => ({ container: { paddingLeft: 0, paddingRight: 0 } }),
  panelBaseStyles,
);

/** Lets the owner keep the practice's public details. */
export const PracticeInfoPanel = componentFactory(
  'PracticeInfoPanel',
  ({ Parent }) =>
    class PracticeInfoPanel extends Parent {
      declare readonly props: PracticeInfoPanelProps;
      override styleSheet = practiceInfoPanelStyles;

      async updatePractice(): Promise<void> {
        const values = await this.getFormData();
        const isSaved = await this.saveFormChanges(values, (changes) => this.runDataAction('updatePractice', changes));
        if (isSaved) this.showToastSuccess(this.langTerm('successfully_updated_information'));
      }

      async onUpdate(...press: unknown[]): Promise<false | undefined> {
        if ((await this.callProvidedCallback('onUpdate', ...press)) === false) return false;
        await this.updatePractice();
        return undefined;
      }

      override getButtons(): ButtonDefinitions {
        const isWaiting = this.isWaiting();
        return [
          {
            name: 'update',
            eventID: 'savePracticeInfo',
            testID: 'savePracticeInfo',
            caption: this.langTerm('update'),
            disabled: isWaiting,
            waiting: isWaiting,
            onPress: this.onUpdate,
          },
        ];
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      override render(): ReactNode {
        const { practice } = this.getState();
        const { columns, disabled, reviewState, viewOnly } = this.props;
        if (!practice) return super.render();
        return super.render(
          <>
            <PracticeInfoForm
              key={practice.id}
              practice={practice}
              columns={columns}
              disabled={disabled || this.isWaiting('data')}
              reviewState={reviewState}
              viewOnly={viewOnly}
              formRef={this.setFormReference}
            />
            {this._renderButtons()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [PracticeDetails, ButtonsHelper] },
);
