import { componentFactory } from '#/component/component-factory';
import { toText } from '#/core/utils/text';
import type { ValidatorOptions } from '#/core/validation/validators';
import { DateField, type DateFieldProps } from '#/ui/fields/date/date-field';

const AS_PRINTED = /^(\d\d)\/(\d\d)$/;

/** The month in which a payment card expires. */
export const CardExpiryDateField = componentFactory(
  'CardExpiryDateField',
  ({ Parent }) =>
    class CardExpiryDateField extends Parent {
      static defaultProps = { format: 'MM/YYYY', caption: 'MM/YYYY', name: 'cc-exp' } satisfies Partial<DateFieldProps>;

      /** Not while it is typed: "08/20" may yet become "08/2031". */
      override validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        const [, month, year] = AS_PRINTED.exec(toText(value)) ?? [];
        const full = year ? this.value(`${month}/20${year}`, { userInitiated: true }) : value;
        return super.validate(full, options);
      }
    },
  DateField,
);
