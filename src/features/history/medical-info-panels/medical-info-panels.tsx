import type { ReactNode } from 'react';
import type { TermReference } from '#/component/client-text';
import { componentFactory } from '#/component/component-factory';
import type { FlowName } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import type { IconName } from '#/core/icons/icon-map';
import type { UserRecord } from '#/core/records/user';
import type { TextTermKey } from '#/locales/terms';
import { PanelBase, type PanelProps } from '#/ui/toolkit/layout/panel-base/panel-base';
import { renderSeparatorFactory } from '#/ui/toolkit/layout/separator/separator';
import { MedicalChartFragment } from '../medical-chart-fragment/medical-chart-fragment';
import { MiscQuestionsForm } from '../misc-questions-form/misc-questions-form';
import { medicalInfoPanelStyles } from './medical-info-panel-styles';

/** How a host presents a panel; of a panel it is `getComponentClass().descriptor`. */
export interface MedicalInfoDescriptor {
  icon: IconName;
  captionTerm: TextTermKey;
}

interface MedicalInfoKind extends MedicalInfoDescriptor {
  titleTerm: TermReference;
  itemNameTerm: TextTermKey;
  itemNamePluralTerm: TextTermKey;
  /** The section of the health history. */
  dataKey: string;
}

export interface MedicalInfoPanelProps extends PanelProps {
  /** That of the current visit unless given. */
  patient?: UserRecord | null;
  editMode?: boolean;
  formButtonDirection?: 'horizontal' | 'vertical';
  currentFlow?: FlowName;
  /** A list was changed and stored. */
  onUpdate?: () => unknown;
}

/** A part of the health history under its title, which switches between reading and editing in place. */
function makeMedicalInfoPanel(name: string, kind: Omit<MedicalInfoKind, 'titleTerm'>) {
  const descriptor: MedicalInfoKind = { ...kind, titleTerm: { term: kind.captionTerm } };
  return componentFactory(
    `${name}MedicalInfoPanel`,
    ({ Parent }) =>
      class MedicalInfoPanel extends Parent {
        declare readonly props: MedicalInfoPanelProps;
        static defaultProps: Partial<MedicalInfoPanelProps> = { title: descriptor.titleTerm };
        static descriptor = descriptor;
        override styleSheet = medicalInfoPanelStyles;

        override resolveState(args: ResolveArgs) {
          return { ...super.resolveState(args), ...this.getState({ editMode: this.props.editMode ?? false }) };
        }

        onPropUpdated_editMode(editMode: boolean | undefined, _old: unknown, initial: boolean): void {
          if (!initial) this.onEditModeChange(editMode ?? false);
        }

        onEditModeChange(editMode: boolean): void {
          this.setState({ editMode });
        }

        onUpdate(): unknown {
          return this.callProvidedCallback('onUpdate');
        }

        private renderEditor(): ReactNode {
          const { patient, currentFlow, formButtonDirection } = this.props;
          const isHorizontal = formButtonDirection === 'horizontal';
          const shared = {
            user: patient,
            editMode: this.getState('editMode'),
            saveButtonCaption: this.langTerm('save'),
            onEditModeChange: this.onEditModeChange,
            ...(isHorizontal && {
              buttonsContainerDirection: 'horizontal' as const,
              buttonsContainerStyle: this.style('formButtonsDirection'),
            }),
          };
          const { dataKey, itemNameTerm, itemNamePluralTerm } = descriptor;
          if (dataKey === 'questions') return <MiscQuestionsForm {...shared} />;
          return (
            <MedicalChartFragment
              {...shared}
              dataKey={dataKey}
              itemName={this.langTerm(itemNameTerm)}
              itemNamePlural={this.langTerm(itemNamePluralTerm)}
              currentFlow={currentFlow}
              onUpdate={this.onUpdate}
            />
          );
        }

        override render(): ReactNode {
          return super.render(
            <>
              {!this.getState('editMode') && renderSeparatorFactory(this.style('listRowSeparator'))()}
              {this.renderEditor()}
            </>,
          );
        }
      },
    PanelBase,
  );
}

export const OtherAllergiesMedicalInfoPanel = makeMedicalInfoPanel('OtherAllergies', {
  icon: 'allergies',
  captionTerm: 'allergies_general',
  itemNameTerm: 'allergy',
  itemNamePluralTerm: 'allergies',
  dataKey: 'allergies_general',
});

export const MedicationAllergiesMedicalInfoPanel = makeMedicalInfoPanel('MedicationAllergies', {
  icon: 'pill',
  captionTerm: 'allergies_medications',
  itemNameTerm: 'allergy',
  itemNamePluralTerm: 'allergies',
  dataKey: 'allergies_medications',
});

export const CurrentConditionsMedicalInfoPanel = makeMedicalInfoPanel('CurrentConditions', {
  icon: 'heart-pulse',
  captionTerm: 'conditions',
  itemNameTerm: 'known_condition',
  itemNamePluralTerm: 'known_conditions',
  dataKey: 'conditions',
});

export const MedicationsMedicalInfoPanel = makeMedicalInfoPanel('Medications', {
  icon: 'pill-bottle',
  captionTerm: 'medications',
  itemNameTerm: 'medication',
  itemNamePluralTerm: 'medications',
  dataKey: 'medications',
});

export const MedicalProceduresMedicalInfoPanel = makeMedicalInfoPanel('MedicalProcedures', {
  icon: 'blood-infusion',
  captionTerm: 'procedures',
  itemNameTerm: 'procedure',
  itemNamePluralTerm: 'procedures',
  dataKey: 'procedures',
});

export const FamilyHistoryMedicalInfoPanel = makeMedicalInfoPanel('FamilyHistory', {
  icon: 'family',
  captionTerm: 'family_history',
  itemNameTerm: 'family_history',
  itemNamePluralTerm: 'family_history',
  dataKey: 'family_history',
});

export const MedicalQuestionnaireMedicalInfoPanel = makeMedicalInfoPanel('MedicalQuestionnaire', {
  icon: 'list-with-bullets',
  captionTerm: 'questionnaire',
  itemNameTerm: 'question',
  itemNamePluralTerm: 'questions',
  dataKey: 'questions',
});

/** Both lists of allergies, each with its own buttons. */
export const AllergiesMedicalInfoPanel = componentFactory(
  'AllergiesMedicalInfoPanel',
  ({ Parent }) =>
    class AllergiesMedicalInfoPanel extends Parent {
      declare readonly props: MedicalInfoPanelProps;
      static descriptor: MedicalInfoDescriptor = { icon: 'allergies', captionTerm: 'allergies' };
      override styleSheet = medicalInfoPanelStyles;

      override render(): ReactNode {
        const { patient, editMode, formButtonDirection, currentFlow, onUpdate } = this.props;
        const passed = { patient, editMode, formButtonDirection, currentFlow, onUpdate };
        return (
          <>
            <MedicationAllergiesMedicalInfoPanel {...passed} />
            <OtherAllergiesMedicalInfoPanel {...passed} />
          </>
        );
      }
    },
  PanelBase,
);
