import { View } from 'react-native';
import { toText } from '#/core/utils/text';
import { AddressField } from '#/ui/fields/address/address-field';
import { ChartField } from '#/ui/fields/chart/chart-field';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { DateField } from '#/ui/fields/date/date-field';
import { EmailField } from '#/ui/fields/email/email-field';
import { GenderField } from '#/ui/fields/gender/gender-field';
import { GroupRadioButtonField } from '#/ui/fields/group-radio-button/group-radio-button-field';
import { MoneyField } from '#/ui/fields/money/money-field';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { RatingField } from '#/ui/fields/rating/rating-field';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import { YesNoField } from '#/ui/fields/yes-no/yes-no-field';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import type { FieldComponent, QuestionFieldProps } from './question-types';

interface KindEntry {
  component: FieldComponent;
  /** They win over the question's own. */
  props?: object;
  centred?: boolean;
}

function Message({ verbiage, style, testID }: QuestionFieldProps) {
  return (
    <View style={style} testID={testID}>
      <VerbiageView verbiage={toText(verbiage)} autoHeight />
    </View>
  );
}

const PLAIN_TEXT: KindEntry = { component: TextField };

const KINDS = new Map<unknown, KindEntry>([
  ['address', { component: AddressField }],
  ['boolean', { component: YesNoField, centred: true }],
  ['chart', { component: ChartField, props: { displayField: 'label' } }],
  ['checkbox', { component: CheckBoxField, centred: true }],
  ['date', { component: DateField }],
  ['datetime', { component: DateField, props: { format: 'MM/DD/YYYY hh:mma' } }],
  ['email', { component: EmailField }],
  ['esignature', PLAIN_TEXT],
  ['gender', { component: GenderField, centred: true }],
  ['hidden', { component: TextField, props: { hidden: true } }],
  ['message', { component: Message }],
  ['money', { component: MoneyField }],
  ['options', { component: SelectBoxField, props: { displayField: 'label' } }],
  ['phone', { component: PhoneField }],
  ['radio-options', { component: GroupRadioButtonField }],
  ['rating', { component: RatingField, centred: true }],
  ['string', PLAIN_TEXT],
  ['text', { component: TextField, props: { multiline: true } }],
]);

export function isSupportedType(kind: unknown): boolean {
  return KINDS.has(kind);
}

export function getKindEntry(kind: QuestionFieldProps['kind']): KindEntry {
  return typeof kind === 'function' ? { component: kind } : (KINDS.get(kind) ?? PLAIN_TEXT);
}
