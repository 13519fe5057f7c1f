import { act, fireEvent, screen } from '@testing-library/react-native';
import { DEFAULT_THUMB } from '#/core/first-pictures';
import { createResolvable } from '#/core/utils/promises';
import { getElementProps } from '#/framework/component/props';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import type { MediaLibraryModalProps } from '#/ui/toolkit/dialogs/media-library-modal/media-library-modal';
import { UserAvatar, type UserAvatarProps } from './user-avatar';

const pictures = (name: string) => ({
  medium_url: `${name}-medium`,
  thumb_url: `${name}-thumb`,
  tiny_url: `${name}-tiny`,
});
const ann = { id: 1, email: 'ann@example.test', first_name: 'ann', last_name: 'lee', ...pictures('old') };
const placeholder = { ...ann, thumb_url: 'https://host/static/apps/img/empty-portrait.png' };
const picture = () => screen.queryByTestId('avatarPicture')?.props.source.uri;
const initials = () => screen.queryByText('AL', { includeHiddenElements: true });

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each<[UserAvatarProps, string | undefined]>([
  [{ user: ann }, 'old-thumb'],
  [{ user: ann, size: 'large' }, 'old-medium'],
  [{ user: ann, size: 'small' }, 'old-tiny'],
  [{ user: placeholder }, undefined],
  [{ user: placeholder, defaultAvatar: true }, DEFAULT_THUMB],
])('the picture fits the size, and initials stand in for none (%#)', (props, expected) => {
  renderComponent(<UserAvatar {...props} />);
  expect(picture()).toBe(expected);
  expect(initials() === null).toBe(expected !== undefined);
});

test('initials replace a picture that does not load', () => {
  renderComponent(<UserAvatar user={ann} />);
  fireEvent(screen.getByTestId('avatarPicture'), 'error');
  expect(initials()).not.toBeNull();
});

async function startUpload() {
  const view = renderComponent(<UserAvatar user={1} allowUpload />, { state: { data: { users: [ann] } } });
  const upload = createResolvable<Awaited<ReturnType<typeof view.app.api.ombrixAPI.uploadUserAvatar>>>();
  const route = jest.spyOn(view.app.api.ombrixAPI, 'uploadUserAvatar').mockReturnValue(upload);
  fireEvent.press(screen.getByRole('button', { name: 'Adjust your profile picture' }));
  const data = { uri: 'file:///new.jpg', type: 'image/jpeg', name: 'new.jpg', fileName: 'new.jpg' };
  act(() => {
    for (const modal of view.app.modals) {
      getElementProps<MediaLibraryModalProps>(modal).onMediaSelected?.({ type: 'camera', data });
    }
  });
  await pass(60);
  expect(route).toHaveBeenCalledWith({ user: ann, data });
  expect(screen.getByTestId('avatarSpinner')).toBeOnTheScreen();
  return { ...view, upload };
}

test('the spinner of an upload stays until the new picture is in the store', async () => {
  const { updateStore } = await startUpload();
  await updateStore({ data: { users: [{ id: 1, first_name: 'Anna' }] } });
  expect(screen.getByTestId('avatarSpinner')).toBeOnTheScreen();
  await updateStore({ data: { users: [{ id: 1, ...pictures('new') }] } });
  expect(picture()).toBe('new-thumb');
});

test('a failed upload puts the old picture back and undoes nothing else', async () => {
  const info = jest.spyOn(console, 'info').mockImplementation(() => {});
  const { app, store, upload, updateStore } = await startUpload();
  await updateStore({ data: { users: [{ id: 1, first_name: 'Anna' }] } });
  upload.reject(new Error('Offline'));
  await pass(60);
  expect(picture()).toBe('old-thumb');
  expect(store.selectors.getUser(store.getState(), 1)).toEqual({ ...ann, first_name: 'Anna' });
  expect(app.toasts.at(-1)?.message).toBe('There was an error updating your profile picture.');
  info.mockRestore();
});

test.each([
  ['has the new picture', { ...ann, ...pictures('new') }, 'new-thumb', 0],
  ['has none', { id: 1 }, 'old-thumb', 1],
  ["answers with somebody else's", { id: 2, ...pictures('other') }, 'old-thumb', 1],
  ["can't be reached", undefined, 'old-thumb', 1],
])('an upload that is never announced ends all the same when the server %s', async (_case, user, shown, toasts) => {
  const info = jest.spyOn(console, 'info').mockImplementation(() => {});
  const { app, upload } = await startUpload();
  const getUser = jest.spyOn(app.api.ombrixAPI, 'getUser');
  if (user) getUser.mockResolvedValue({ data: { users: [user] }, meta: {} });
  else getUser.mockRejectedValue(new Error('Offline'));
  upload.resolve({});
  await pass(9000);
  expect(screen.getByTestId('avatarSpinner')).toBeOnTheScreen();
  await pass(1100);
  expect(picture()).toBe(shown);
  expect(app.toasts).toHaveLength(toasts);
  info.mockRestore();
});
