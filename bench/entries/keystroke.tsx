import { useState } from 'react';
import { ScrollView, TextInput } from 'react-native';
import { DateField } from '#/app/components/field/date/date-field';
import { EmailField } from '#/app/components/field/email/email-field';
import { MoneyField } from '#/app/components/field/money/money-field';
import { PhoneField } from '#/app/components/field/phone/phone-field';
import { TextField } from '#/app/components/field/text/text-field';
import { Form } from '#/app/components/form/form';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import { launcher } from '#/phone/launch';
import { DataStore } from '#/store/data-store';

const KINDS = { text: TextField, email: EmailField, phone: PhoneField, date: DateField, money: MoneyField };
const context = { store: new DataStore(), theme: new Theme() };

/** Every drawing of a field formats its value, so a field that is not in here has not been drawn. */
const formatted = new Set<string>();
Object.assign(globalThis, { formatted });

const fields = [1, 2, 3, 4].flatMap((round) =>
  Object.entries(KINDS).map(([kind, Kind]) => {
    const name = `${kind}${round}`;
    const note = (value: unknown) => {
      formatted.add(name);
      return value;
    };
    return <Kind key={name} field={name} testID={name} caption={name} validate="required" onFormatValue={note} />;
  }),
);

function BareInput() {
  const [text, setText] = useState('');
  return <TextInput testID="bare" value={text} onChangeText={setText} />;
}

launcher.launch('Keystroke', () => (
  <QVContext value={context}>
    <ScrollView>
      <BareInput />
      <Form>{fields}</Form>
    </ScrollView>
  </QVContext>
));
