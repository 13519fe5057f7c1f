import type { ReactNode } from 'react';
import { componentFactory } from '#/component/component-factory';
import { toText } from '#/core/utils/text';
import { SelectBoxField, type SelectBoxFieldProps } from '#/ui/fields/select-box/select-box-field';

function normalise(gender: unknown): unknown {
  if (/^m/i.test(toText(gender))) return 'male';
  return /^f/i.test(toText(gender)) ? 'female' : gender;
}

/** A select box that holds "male" or "female". */
export const GenderField = componentFactory(
  'GenderField',
  ({ Parent }) =>
    class GenderField extends Parent {
      declare readonly props: SelectBoxFieldProps<string | null>;

      override render(): ReactNode {
        const { caption = this.langTerm('gender'), value } = this.props;
        const options = {
          male: { caption: this.langTerm('male'), testID: 'maleOption' },
          female: { caption: this.langTerm('female'), testID: 'femaleOption' },
        };
        return (
          <SelectBoxField
            {...this.safePassProps(this.props)}
            caption={caption}
            options={options}
            value={normalise(value)}
          />
        );
      }
    },
);
