import { act, fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';
import { replaceFacility } from '#/phone/facility';
import { webContent } from '#/phone/screen/web-content';
import { renderComponent } from '#/testing/render';
import { BioGenerator } from './bio-generator';
import { MyBioPanel } from './my-bio-panel';

const stateOf = (profile?: object) => ({
  data: {
    users: [{ id: 7, role: 'physician', email: 'doc@example.test', full_name: 'Jane Doe', profile }],
    session: { currentUserID: 7, masterUserID: 7 },
  },
});

test('answers outlast a step back, and the pressed trash icon removes its own group', async () => {
  const onGenerate = jest.fn();
  renderComponent(<BioGenerator onGenerate={onGenerate} />, { state: stateOf() });
  const next = () => userEvent.press(screen.getByTestId('bioGeneratorNext'));
  for (const step of ['Specialty', 'Awards', 'Hobbies']) {
    await next();
    await screen.findByText(new RegExp(`Add another ${step}`));
  }
  await userEvent.press(screen.getByTestId('addSection'));
  await userEvent.press(screen.getByTestId('addSection'));
  const hobbies = ['hiking', 'reading', 'chess'];
  for (const [index, hobby] of hobbies.entries()) {
    fireEvent.changeText(screen.getByTestId(`question${index + 1}`), hobby);
  }
  await userEvent.press(screen.getByTestId('bioGeneratorBack'));
  await screen.findByText(/Add another Awards/);
  await next();
  const [first] = await screen.findAllByLabelText('Remove');
  if (first) await userEvent.press(first);
  await next();
  await waitFor(() => expect(onGenerate).toHaveBeenCalledWith('Jane Doe  She enjoys hiking and chess'));
});

test('as long as the editor does not hold the biography, nothing can overwrite it', async () => {
  const { app } = renderComponent(<MyBioPanel />, { state: stateOf({ body: '<p>Hello</p>', published: false }) });
  const save = jest.spyOn(app.api.ombrixAPI, 'saveProfile').mockResolvedValue(undefined as never);
  expect(screen.getByTestId('saveProfile')).toBeDisabled();
  expect(screen.getByTestId('togglePublish')).toBeDisabled();
  await userEvent.press(screen.getByTestId('saveProfile'));
  expect(save).not.toHaveBeenCalled();
});

test('what is typed while the biography is being published stays in the editor', async () => {
  let type = (_html: string) => {};
  replaceFacility(webContent, {
    View({ onMessage }) {
      type = (html) => onMessage?.(JSON.stringify({ html }));
      return null;
    },
  });
  const { app } = renderComponent(<MyBioPanel />, { state: stateOf({ body: '<p>Hello</p>', published: false }) });
  const save = jest.spyOn(app.api.ombrixAPI, 'saveProfile');
  act(() => type('<p>Hello</p>'));
  save.mockImplementationOnce((async () => type('<p>Hello, all</p>')) as never);
  await userEvent.press(screen.getByTestId('togglePublish'));
  await waitFor(() => expect(app.toasts).toMatchObject([{ type: 'success' }]));
  await waitFor(() => expect(screen.getByTestId('togglePublish')).toBeEnabled());

  save.mockResolvedValueOnce(undefined as never);
  await userEvent.press(screen.getByTestId('togglePublish'));
  expect(await screen.findByTestId('userBio')).toBeOnTheScreen();
  expect(save.mock.calls.map(([{ profile }]) => profile)).toEqual(['<p>Hello</p>', '<p>Hello, all</p>']);
});

test('a text from another device shows, unless one is being typed', async () => {
  const page = { html: '', type: (_html: string) => {} };
  replaceFacility(webContent, {
    View({ html, onMessage }) {
      Object.assign(page, { html, type: (text: string) => onMessage?.(JSON.stringify({ html: text })) });
      return null;
    },
  });
  const { updateStore } = renderComponent(<MyBioPanel />, { state: stateOf({ body: '<p>Old</p>', published: false }) });
  await updateStore(stateOf({ body: '<p>Newer</p>', published: false }));
  await waitFor(() => expect(page.html).toContain('Newer'));
  act(() => page.type('<p>Newer</p>'));
  act(() => page.type('<p>Newer, and mine</p>'));
  await updateStore(stateOf({ body: '<p>Newest</p>', published: false }));
  await act(async () => {});
  expect(page.html).not.toContain('Newest');
});

test('unpublishing brings back the text that the card shows, wherever it was published', async () => {
  const { app, store, updateStore } = renderComponent(<MyBioPanel />, {
    state: stateOf({ body: '<p>Old</p>', published: true }),
  });
  jest.spyOn(app.api.ombrixAPI, 'unpublishProfile').mockResolvedValue(undefined as never);
  await updateStore(stateOf({ body: '<p>New</p>', published: true }));
  await userEvent.press(screen.getByTestId('togglePublished'));
  await screen.findByTestId('htmlEditor');
  expect(store.selectors.getCurrentUser(store.getState())?.profile).toEqual({ body: '<p>New</p>', published: false });
});
