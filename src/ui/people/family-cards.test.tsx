import { act } from '@testing-library/react-native';
import { createRef } from 'react';
import { APIError } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { FamilyCards } from './family-cards';

const Wallet = componentFactory(
  'Wallet',
  ({ Parent }) =>
    class Wallet extends Parent {
      saveAction(kind: 'card' | 'pharmacy', userID: number, send: () => Promise<string>) {
        return this.changeCards({ kind, userID, send, pick: () => undefined });
      }
    },
  { mixins: [FamilyCards] },
);

test('a card that was refused is told until it is stored, whatever else the family stores', async () => {
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const wallet = createRef<InstanceOf<typeof Wallet>>();
  const page = { getComponentID: () => 'page', hasBeenLeft: () => true };
  const { app } = renderComponent(<Wallet ref={wallet} />, { context: { page } });
  const [ann, kid] = [1, 2];
  await app.store.dispatch(app.store.actions.updateUsers([{ id: ann, full_name: 'Ann Lee' }]));
  const save = (...change: Parameters<InstanceOf<typeof Wallet>['saveAction']>) =>
    act(async () => {
      await wallet.current?.runAction('save', ...change).catch(() => {});
    });
  const store = async () => 'stored';

  await save('card', ann, () => Promise.reject(new APIError('Declined', { response: { status: 422 } })));
  await save('pharmacy', ann, store);
  await save('card', kid, store);
  expect(app.toasts).toMatchObject([{ message: 'Ann Lee: Declined', isLoss: true }]);
  await save('card', ann, store);
  expect(app.toasts).toEqual([]);
});
