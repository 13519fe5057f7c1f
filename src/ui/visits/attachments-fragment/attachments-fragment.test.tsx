import { screen, userEvent, waitFor } from '@testing-library/react-native';
import { createRef } from 'react';
import type { AttachmentRecord } from '#/core/records/attachment';
import type { InstanceOf } from '#/framework/component/types';
import { replaceFacility } from '#/phone/facility';
import { mediaPicker } from '#/phone/files/media-picker';
import { settle } from '#/testing/fake-time';
import { renderWithModals } from '#/testing/render-with-modals';
import { createStandInApplication } from '#/testing/stand-in-application';
import { attachmentType } from '#/ui/visits/attachment/attachment-types';
import { AttachmentsFragment } from './attachments-fragment';
import { notePictureVisit } from './lost-picture';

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
  await settle(() => add('file:///1.jpg'));
  expect(app.toasts.filter(({ isLoss }) => isLoss)).toEqual([]);
});

test('a picture during which the phone has ended the app joins the visit that it was taken for, once', async () => {
  const picture = { uri: 'file:///arm.jpg', type: 'image/jpeg', name: 'arm.jpg', fileName: 'arm.jpg' };
  replaceFacility(mediaPicker, { findLostPicture: async () => picture });
  const app = createStandInApplication();
  const answer = { blob_id: 'b', filename: 'arm.jpg', vaultID: 'vault', vaultAccessToken: 'token' };
  const upload = jest.spyOn(app.api.ombrixAPI, 'attachmentUpload').mockResolvedValue(answer);
  for (const [visitID, uploads] of [
    [8, 0],
    [7, 1],
    [undefined, 1],
  ] as const) {
    if (visitID) await notePictureVisit(visitID);
    const { unmount } = show([], app);
    await settle(() => {});
    unmount();
    expect(upload).toHaveBeenCalledTimes(uploads);
  }
  expect(upload.mock.calls[0]?.[0]).toMatchObject({ visitID: 7, attachments: { uri: picture.uri } });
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
