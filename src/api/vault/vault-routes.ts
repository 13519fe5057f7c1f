import type { HealthDocument } from '#/core/records/health-record';
import { isFilled } from '#/core/utils/records';
import type { FileReference } from '#/phone/network/http-types';
import type { DownloadRecord } from '../fetch-blob';
import { FileUpload } from '../request-body';
import { type Answer, routeFactory } from '../route';
import { path } from '../route-url';
import { decodePHIDocument, encodePHIDocument, UNREADABLE_DOCUMENT_TEXT } from './document-format';
import type { ZemloxAPIEngine } from './zemlox-api-engine';

export interface VaultAccess {
  vaultID: string;
  vaultAccessToken?: string | null;
}

export type DocumentAddress = VaultAccess & { documentID: string };
type BlobAddress = VaultAccess & { blobID: string; fileName: string };
type Identified = VaultAccess & { id: string };

/** A health record's sections, or a chat transcript's `messages`. */
export type VaultDocument = HealthDocument & Record<string, unknown>;

export interface UploadedBlob {
  blob_id: string;
  blob_filename: string;
}

const route = routeFactory<ZemloxAPIEngine>();

const accessOf = ({ vaultID, vaultAccessToken }: VaultAccess) => ({ vaultID, vaultAccessToken });
const documentPath = ({ vaultID, documentID }: DocumentAddress) => path`/vaults/${vaultID}/documents/${documentID}`;
export const documentKey = ({ vaultID, documentID }: DocumentAddress) => `${vaultID}/${documentID}`;

export const getDocument = route<
  DocumentAddress,
  { document?: string | null },
  Identified & { document: VaultDocument }
>({
  url: documentPath,
  required: ['vaultID', 'documentID'],
  data: () => ({ ts: Date.now() }),
  mutator: (answer, { args, engine }) => {
    // Taken for an empty document, an empty answer would let the next save wipe the real one.
    if (!isFilled(answer)) return undefined;

    // Marked first, since a text that isn't even base64 throws.
    engine.unreadableDocuments.add(documentKey(args));
    const document = decodePHIDocument(answer.document);
    if (document) engine.unreadableDocuments.delete(documentKey(args));
    return { id: args.documentID, ...accessOf(args), document: document ?? {} };
  },
});

export const updateDocument = route<DocumentAddress & { document: object }, Answer, Identified>({
  method: 'PATCH',
  url: documentPath,
  required: ['vaultID', 'documentID', 'document'],
  data: (args, { engine }) => {
    if (engine.unreadableDocuments.has(documentKey(args))) throw new Error(UNREADABLE_DOCUMENT_TEXT);
    return { document: encodePHIDocument(args.document) };
  },
  mutator: (_answer, { args }) => ({ id: args.documentID, ...accessOf(args) }),
});

export const getBlob = route<BlobAddress, DownloadRecord, Identified & { blob: true; document: string }>({
  method: 'BLOB:GET',
  url: ({ vaultID, blobID }) => path`/vaults/${vaultID}/blobs/${blobID}`,
  required: ['vaultID', 'blobID', 'fileName'],
  // The uploader chose the name, so nothing of it but a plain extension is used.
  fileName: ({ blobID, fileName }) => `blob-${blobID}${/\.[a-z\d]{1,8}$/i.exec(fileName)?.[0].toLowerCase() ?? ''}`,
  data: () => ({ ts: Date.now() }),
  mutator: (download, { args }) => ({ blob: true, id: args.blobID, ...accessOf(args), document: download.path }),
});

export const vaultRoutes = {
  getDocument,
  updateDocument,
  getBlob,

  addDocument: route<
    VaultAccess & { document: object },
    { document_id?: string },
    VaultAccess & { document_id: string }
  >({
    method: 'POST',
    url: ({ vaultID }) => path`/vaults/${vaultID}/documents`,
    required: ['vaultID', 'document'],
    data: ({ document }) => ({ document: encodePHIDocument(document) }),
    mutator: ({ document_id }, { args }) => document_id && { document_id, ...accessOf(args) },
  }),

  uploadBlob: route<VaultAccess & { blob: FileReference }, { blob?: UploadedBlob }, UploadedBlob>({
    method: 'POST',
    url: ({ vaultID }) => path`/vaults/${vaultID}/blobs`,
    required: ['vaultID', 'blob'],
    data: ({ blob }) => new FileUpload({ file: blob }),
    mutator: ({ blob }) => blob,
  }),
};
