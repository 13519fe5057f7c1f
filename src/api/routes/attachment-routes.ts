/*
 * Attaches files to a visit and detaches them again. File contents go to the vault first, with the
 * access that the caller passes in, and the request to the visit is then built from what the
 * upload returned.
 */
import { get } from '#/core/utils/records';
import { type Answer, route } from '../route';
import { path } from '../route-url';
import type { IDs } from './arguments';
import { type PickedFile, uploadAttachmentsToVault, uploadToVault, type VaultAccess } from './picked-files';

interface AttachedFile extends VaultAccess {
  blob_id: string;
  filename: string;
}

export const attachmentRoutes = {
  attachmentUpload: route<VaultAccess & IDs<'userID' | 'visitID'> & { attachments: PickedFile }, Answer, AttachedFile>({
    required: ['vaultAccessToken', 'vaultID', 'userID', 'visitID', 'attachments'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/attachment_upload`,
    data: async (args, { api }) => {
      const { blob_id, filename, fileName } = args.attachments;
      // A file that already has a `blob_id` is not uploaded again. An empty `filename` falls
      // through to `fileName`, because `||` skips empty strings.
      const stored = blob_id
        ? { blob: { blob_id }, filename: filename || fileName }
        : await uploadToVault(api, args, args.attachments);
      return { uid: args.userID, id: args.visitID, result: 'success', ...stored.blob, filename: stored.filename };
    },
    // The server's answer is ignored. The result comes from the data that was sent, so the caller
    // learns the blob id of a file uploaded a moment ago, together with the vault access it was
    // stored under.
    mutator: (_answer, { args, data }) => ({
      blob_id: get(data, 'blob_id', ''),
      filename: get(data, 'filename', ''),
      vaultAccessToken: args.vaultAccessToken,
      vaultID: args.vaultID,
    }),
  }),

  addVisitAttachments: route<VaultAccess & IDs<'visitID'> & { attachments: readonly PickedFile[] }>({
    required: ['vaultAccessToken', 'vaultID', 'visitID', 'attachments'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/add_attachments`,
    data: async (args, { api }) => ({ attachments: await uploadAttachmentsToVault(api, args, args.attachments) }),
  }),

  removeVisitAttachment: route<IDs<'visitID' | 'attachmentID'>>({
    required: ['visitID', 'attachmentID'],
    method: 'POST',
    url: ({ visitID }) => path`/visits/${visitID}/remove_attachment`,
    // The id goes out under the name `attachment_blob_id`, in the data and not in the URL.
    data: ({ attachmentID }) => ({ attachment_blob_id: attachmentID }),
  }),
};
