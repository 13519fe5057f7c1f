import { View } from 'react-native';
import { AddressField } from '#/app/components/field/address/address-field';
import { toText } from '#/app/components/field/caption';
import { ChartField } from '#/app/components/field/chart/chart-field';
import { CheckBoxField } from '#/app/components/field/check-box/check-box-field';
import { DateField } from '#/app/components/field/date/date-field';
import { EmailField } from '#/app/components/field/email/email-field';
import { GenderField } from '#/app/components/field/gender/gender-field';
import { GroupRadioButtonField } from '#/app/components/field/group-radio-button/group-radio-button-field';
import { MoneyField } from '#/app/components/field/money/money-field';
import { PhoneField } from '#/app/components/field/phone/phone-field';
import { RatingField } from '#/app/components/field/rating/rating-field';
import { SelectBoxField } from '#/app/components/field/select-box/select-box-field';
import { TextField } from '#/app/components/field/text/text-field';
import { YesNoField } from '#/app/components/field/yes-no/yes-no-field';
import { VerbiageView } from '#/app/components/verbiage-view/verbiage-view';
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
