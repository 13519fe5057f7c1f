import { componentFactory } from '#/component/component-factory';
import type { ValidatorOptions } from '#/core/validation/validators';
import { DateField, type DateFieldProps } from '#/ui/fields/date/date-field';

const AS_PRINTED = /^(\d\d\/)(\d\d)$/;

/** The month in which a payment card expires. */
export const CardExpiryDateField = componentFactory(
  'CardExpiryDateField',
  ({ Parent }) =>
    class CardExpiryDateField extends Parent {
      static defaultProps = { format: 'MM/YYYY', caption: 'MM/YYYY', name: 'cc-exp' } satisfies Partial<DateFieldProps>;

      /** Not while it is typed: "08/20" may yet become "08/2031". */
      override validate(value: unknown, options?: ValidatorOptions): Promise<unknown> {
        if (typeof value !== 'string' || !AS_PRINTED.test(value)) return super.validate(value, options);
        return super.validate(this.value(value.replace(AS_PRINTED, '$120$2'), { userInitiated: true }), options);
      }
    },
  DateField,
);
