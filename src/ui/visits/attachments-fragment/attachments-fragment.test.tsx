import { screen, userEvent, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import type { AttachmentRecord } from '#/core/records/attachment';
import type { InstanceOf } from '#/framework/component/types';
import { settle } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { attachmentType } from '#/ui/visits/attachment/attachment-types';
import { AttachmentsFragment } from './attachments-fragment';

beforeEach(() => jest.useFakeTimers());

function show(attachments?: AttachmentRecord[], app = createStandInApplication()) {
  const reference = createRef<InstanceOf<typeof AttachmentsFragment>>();
  const calls: string[] = [];
  const view = renderWithModals(
    <AttachmentsFragment
      ref={reference}
      showUploadControls={false}
      onUploadStarted={() => calls.push('started')}
      onUploadEnded={() => calls.push('ended')}
    />,
    {
      app,
      state: {
        data: {
          users: [{ id: 1, email: 'ann@example.test' }],
          visits: [{ id: 7, vault_id: 'vault', attachments }],
          session: { masterUserID: 1, visit: { visitID: attachments && 7 } },
        },
      },
    },
  );
  jest.spyOn(console, 'info').mockImplementation(() => {});
  const add = (uri: string) => reference.current?.addAttachment({ uri, fileName: 'image.jpg' });
  return { ...view, add, calls };
}

test('two waiting pictures of one name are both kept, and removed one by one', async () => {
  const { add, store } = show();
  await settle(() => Promise.all([add('file:///1.jpg'), add('file:///2.jpg')]));
  const [first, second] = screen.getAllByLabelText('Remove image.jpg');
  if (!first || !second) throw new Error('A picture is missing');

  await userEvent.press(first);
  await userEvent.press(screen.getByText('Yes'));
  await waitFor(() => expect(screen.getAllByTestId('attachment')).toHaveLength(1));
  expect(store.selectors.getCurrentVisitAttachments(store.getState())).toMatchObject([{ uri: 'file:///2.jpg' }]);
});

test('overlapping uploads are reported as one, which also ends when one fails', async () => {
  const { add, app, calls } = show([]);
  jest
    .spyOn(app.api.ombrixAPI, 'attachmentUpload')
    .mockRejectedValueOnce(new Error('No network'))
    .mockResolvedValue({ blob_id: 'b', filename: 'image.jpg', vaultID: 'vault', vaultAccessToken: 'token' });
  await settle(() => Promise.all([add('file:///1.jpg'), add('file:///2.jpg')]));
  expect(calls).toEqual(['started', 'ended']);
  expect(app.toasts.at(-1)?.message).toBe('Unable to add attachment');
});

test('only the uploader can remove; a picture is fetched once, and again by a press after a failure', async () => {
  const own = { blob_id: 'a', filename: 'own.png', user_id: 1 };
  const other = { blob_id: 'b', filename: 'other.pdf', user_id: 2 };
  const app = createStandInApplication();
  const download = jest
    .spyOn(app.api.zemloxAPI, 'getPHIDocument')
    .mockRejectedValueOnce(new Error('No network'))
    .mockResolvedValue('file:///own.png' as never);
  const { updateStore } = show([own, other], app);
  await waitFor(() => expect(download).toHaveBeenCalled());
  await screen.findByLabelText('Remove own.png');
  expect(screen.queryByLabelText('Remove other.pdf')).toBeNull();

  await userEvent.press(screen.getByLabelText('own.png'));
  await waitFor(() => expect(JSON.stringify(screen.toJSON())).toContain('file:///own.png'));
  await updateStore({ data: { visits: [{ id: 7, attachments: [{ ...own }, other] }] } });
  expect(download).toHaveBeenCalledTimes(2);
});

test.each([
  [{ name: 'scan.PDF', filename: 'scan.png' }, 'pdf'],
  [{ filename: 'labs.csv' }, 'xls'],
  [{ fileName: 'mobile_image', uri: 'file:///a.JPG' }, 'image'],
  [{ filename: 'drawing.svg' }, 'svg'],
  [{ filename: 'notes.constructor' }, 'default'],
])('%j is of the type %s', (attachment, type) => {
  expect(attachmentType(attachment)).toBe(type);
});
