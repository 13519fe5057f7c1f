import { storage } from '#/phone/storage/storage';
import { STORED_KEYS } from './stored-keys';
import { isModalSuppressed, suppressModal } from './suppressed-modals';

test('dismissals made at once are all kept, per modal, even over a damaged entry', async () => {
  await storage.setItem(STORED_KEYS.suppressedAlertVisitModal, '{damaged');
  await Promise.all([suppressModal(1, 'AlertVisitModal'), suppressModal(2, 'AlertVisitModal')]);

  const answers = await Promise.all(['1', 2, 12].map((id) => isModalSuppressed(id, 'AlertVisitModal')));
  expect(answers).toEqual([true, true, false]);
  expect(await isModalSuppressed(1, 'ConfirmVisitModal')).toBe(false);
});
