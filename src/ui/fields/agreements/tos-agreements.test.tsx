import { act, fireEvent, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { get } from '#/core/utils/records';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Form } from '#/ui/fields/form/form';
import { buildPlainTOSAgreements, buildTOSAgreementsComponents } from './tos-agreements';

const MESSAGE = 'Accept the terms of Lee, Ng (East): Clinic';
const AGREEMENTS = [
  { terms: 'Ours' },
  undefined,
  { terms: '' },
  { terms: 'Lee &amp; Ng', plainTerms: 'Lee & Ng', validateMessage: MESSAGE },
];

test('every agreement must be ticked, and says so in its own words', async () => {
  const form = createRef<InstanceOf<typeof Form>>();
  renderComponent(<Form ref={form}>{buildTOSAgreementsComponents(AGREEMENTS, 'auth', { validate: null })}</Form>);
  const problem = () => act(async () => form.current?.validate().catch((error) => get(error, 'errors.0.message')));

  fireEvent.press(screen.getByTestId('tos0'));
  expect(await problem()).toBe(MESSAGE);
  fireEvent.press(screen.getByTestId('tos1'));
  expect(await problem()).toBeUndefined();
  fireEvent.press(screen.getByTestId('tos0'));
  expect(await problem()).toBe('You must accept the terms of use');
});

test('the recorded consent holds the plain words of all agreements', () => {
  expect(buildPlainTOSAgreements(AGREEMENTS)).toBe('Ours; Lee & Ng');
  expect(buildTOSAgreementsComponents([null])).toBeUndefined();
});
