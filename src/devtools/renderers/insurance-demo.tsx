import { type Control, renderControls } from '#/devtools/demo-layout';
import type { DemoOptions, DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_INSURED_PATIENT } from '#/devtools/fixtures/test-insurance';
import { InsuranceForm } from '#/features/insurance/insurance-form/insurance-form';
import type { InsuranceFormProps } from '#/features/insurance/insurance-form/insurance-form-props';
import { InsurancePanel } from '#/features/insurance/insurance-panel/insurance-panel';
import type { InstanceOf } from '#/framework/component/types';
import type { FieldDefinitions } from '#/ui/fields/typed-field-definition';

const withNoInsurance = (definitions: FieldDefinitions, form: InstanceOf<typeof InsuranceForm>): FieldDefinitions =>
  form.isViewOnly() ? definitions : [form.getNoInsuranceCheckboxFieldDefinition(), ...definitions];

function getControls({ showNoInsurance, columns = 3, viewOnly }: DemoOptions): Control[] {
  return [
    [`${showNoInsurance ? 'Hide' : 'Show'} "No Insurance"`, { showNoInsurance: !showNoInsurance }],
    [columns === 3 ? 'One Column' : 'Three Columns', { columns: columns === 3 ? 1 : 3 }],
    [`Turn View Only ${viewOnly ? 'Off' : 'On'}`, { viewOnly: !viewOnly }],
  ];
}

const getFormProps = ({ showNoInsurance, columns = 3, viewOnly = false }: DemoOptions): InsuranceFormProps => ({
  user: TEST_INSURED_PATIENT,
  columns,
  viewOnly,
  fields: showNoInsurance ? withNoInsurance : undefined,
});

export const renderInsuranceFormDemo: DemoRenderer = (page, options) => (
  <>
    {renderControls(page, getControls(options))}
    <InsuranceForm {...getFormProps(options)} />
  </>
);

export const renderInsurancePanelDemo: DemoRenderer = (page, options) => (
  <>
    {renderControls(page, getControls(options))}
    <InsurancePanel title="Insurance" {...getFormProps(options)} />
  </>
);
