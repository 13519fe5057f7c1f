import { act, fireEvent, screen } from '@testing-library/react-native';
import { createPermissions } from '#/phone/device/permission-requests';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { mediaPicker } from '#/phone/files/media-picker';
import { links } from '#/phone/links/links';
import { renderWithModals } from '#/testing/render-with-modals';
import { MediaLibraryModal, type MediaLibraryModalProps } from './media-library-modal';

const PICTURE = { uri: 'file:///cache/a.png', type: 'image/png', name: 'a.png', fileName: 'a.png' };

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('button', { name })));

async function open(props: MediaLibraryModalProps, hasCamera = true) {
  const pickPicture = jest.fn().mockResolvedValue(PICTURE);
  replaceFacility(mediaPicker, { pickPicture });
  replaceFacility(permissions, createPermissions({ camera: async () => hasCamera }));
  const { openModal, stack } = renderWithModals();
  await openModal(<MediaLibraryModal {...props} />);
  return { pickPicture, stack };
}

test('a refused camera leads to the settings, and a picture can still be chosen, also after leaving the picker once', async () => {
  const [onMediaSelected, openSettings] = [jest.fn(), jest.fn(async () => {})];
  replaceFacility(links, { openSettings });
  const { pickPicture, stack } = await open({ onMediaSelected }, false);
  onMediaSelected.mockImplementation(() => stack.isModalActive());
  await press('Take a Picture');
  await press('Open Settings');
  expect([openSettings.mock.calls.length, pickPicture.mock.calls.length]).toEqual([1, 0]);
  pickPicture.mockResolvedValueOnce(undefined);
  await press('Select from library');
  await press('Select from library');
  expect(onMediaSelected.mock.calls).toEqual([[{ type: 'library', data: PICTURE }]]);
  expect(onMediaSelected).toHaveReturnedWith(false);
});

test('a failing picker closes the modal and tells the caller', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const [onMediaError, error] = [jest.fn(), new Error('Camera in use')];
  const { pickPicture, stack } = await open({ onMediaError });
  pickPicture.mockRejectedValue(error);
  await press('Take a Picture');
  expect(onMediaError).toHaveBeenCalledWith({ type: 'camera', error });
  expect(stack.isModalActive()).toBe(false);
  warn.mockRestore();
});

test('a declined source closes the modal without a picker', async () => {
  const { pickPicture, stack } = await open({ onMediaTypeSelected: () => false });
  await press('Take a Picture');
  expect(pickPicture).not.toHaveBeenCalled();
  expect(stack.isModalActive()).toBe(false);
});

test('Cancel tells the caller once and closes with 0', async () => {
  const [onCancel, onClose] = [jest.fn(), jest.fn()];
  await open({ onCancel, onClose });
  await press('Cancel');
  expect(onCancel).toHaveBeenCalledTimes(1);
  expect(onClose.mock.calls).toEqual([[expect.objectContaining({ result: 0 })]]);
});
