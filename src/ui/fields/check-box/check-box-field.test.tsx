import { screen } from '@testing-library/react-native';
import { WebView } from 'react-native-webview';
import { renderComponent } from '#/testing/render';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';
import { CheckBoxField } from './check-box-field';

test('a rich text names the box with all its words, though elsewhere its opening ones will do', () => {
  const terms = 'I have read and accept everything that stands in these terms';
  const getName = () => screen.UNSAFE_getByType(WebView).props['aria-label'];
  renderComponent(
    <CheckBoxField field="agreed">
      <VerbiageView verbiage={terms} />
    </CheckBoxField>,
  );
  expect(getName()).toBe(terms);
  screen.rerender(<VerbiageView verbiage={terms} />);
  expect(getName()).toBe('I have read and accept everything that stands');
});
