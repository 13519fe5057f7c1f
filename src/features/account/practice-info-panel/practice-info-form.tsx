import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { FormHandle } from '#/component/forms';
import type { PracticeRecord } from '#/core/records/practice';
import type { TextTermKey } from '#/locales/terms';
import { DynamicFieldList } from '#/ui/fields/dynamic-field-list/dynamic-field-list';
import type { FieldDefinitions } from '#/ui/fields/typed-field-definition';

export interface PracticeInfoFormProps extends BaseProps {
  practice: PracticeRecord;
  columns?: number;
  formRef?: (form: FormHandle | null) => void;
  disabled?: boolean;
  reviewState?: boolean;
  viewOnly?: boolean;
}

type PracticeField = [
  name: 'name' | 'kind' | 'url' | 'office' | 'contact_phone' | 'fax' | 'facebook' | 'twitter' | 'youtube',
  kind: 'text' | 'phone',
  labelTerm: TextTermKey,
  testID: string,
  required?: boolean,
];

const FIELDS: PracticeField[] = [
  ['name', 'text', 'practice_name', 'practiceName', true],
  ['kind', 'text', 'kind_of_practice', 'kindOfPractice', true],
  ['url', 'text', 'practice_url', 'practiceUrl'],
  ['office', 'phone', 'office_phone', 'officePhone', true],
  ['contact_phone', 'phone', 'contact_phone', 'contactPhone'],
  ['fax', 'phone', 'fax', 'fax'],
  ['facebook', 'text', 'facebook', 'facebook'],
  ['twitter', 'text', 'twitter', 'twitter'],
  ['youtube', 'text', 'youtube', 'youtube'],
];

/** What a practice tells the public about itself. */
export const PracticeInfoForm = componentFactory(
  'PracticeInfoForm',
  ({ Parent }) =>
    class PracticeInfoForm extends Parent {
      declare readonly props: PracticeInfoFormProps;

      private buildFields(practice: PracticeRecord, disabled = false, viewOnly = false): FieldDefinitions {
        return FIELDS.map(([name, kind, labelTerm, testID, required = false]) => ({
          name,
          kind,
          labelTerm,
          testID,
          required,
          columns: 1,
          value: practice[name],
          props: { disabled, viewOnly },
        }));
      }

      override render(): ReactNode {
        const { practice, columns = 1, formRef, disabled, reviewState, viewOnly, style } = this.props;
        return (
          <DynamicFieldList
            fields={this.memoize(this.buildFields, practice, disabled, reviewState || viewOnly)}
            columns={columns}
            forceMobileColumns
            horizontalFieldSpacing={reviewState ? 0 : undefined}
            formRef={formRef}
            style={style}
          />
        );
      }
    },
);
