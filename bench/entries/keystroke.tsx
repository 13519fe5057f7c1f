import { useState } from 'react';
import { TextInput } from 'react-native';
import { Application } from '#/application/application';
import { launcher } from '#/phone/device/launch';

function BareInput() {
  const [text, setText] = useState('');
  return <TextInput testID="bare" value={text} onChangeText={setText} />;
}

launcher.launch('Keystroke', () => (
  <>
    <BareInput />
    <Application defaultRoute={{ flow: 'demo', page: 'FieldDemoPage' }} />
  </>
));
