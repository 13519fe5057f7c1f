import { componentFactory } from '#/component/component-factory';
import { DateField, type DateFieldProps } from '#/ui/fields/date/date-field';

/** The month in which a payment card expires. */
export const CardExpiryDateField = componentFactory(
  'CardExpiryDateField',
  ({ Parent }) =>
    class CardExpiryDateField extends Parent {
      static defaultProps = { format: 'MM/YYYY', caption: 'MM/YYYY', name: 'cc-exp' } satisfies Partial<DateFieldProps>;
    },
  DateField,
);
