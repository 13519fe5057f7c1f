/*
 * Serves the documents and files in people's vaults, and fills the vaults as users and visits come
 * into being. Requests below `VAULT` carry a vault token, which `vaultRequest` turns into a user
 * before `openVault` decides whether that user may read the vault. Download links come in another
 * way, through `signerOf`, but end at the same `openVault`. The switches go by a document's id
 * alone and search the vaults for it. All of them work on the maps that `vaultsOf` keeps for the
 * platform.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';
import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Area, Platform } from '../area';
import type { User } from '../data/user';
import { headerOf, Input, inputOf } from '../http/input';
import { Refusal } from '../http/refusal';
import { mayReadRecords, userByVaultToken } from './access';
import { addBlob, addDocument, fromStoredText, toStoredText, type Vault, vaultOf, vaultsOf } from './vaults';

const VAULT = '/vault/v1/vaults/:vaultID';

/**
 * Gives errors a `result` field too, so that a client can tell them from the `result: 'success'`
 * of the other answers.
 */
const refuse = (status: number, message: string) => new Refusal(status, message, { result: 'error', message });

function openVault(platform: Platform, user: User, vaultID: string): Vault {
  const vault = vaultsOf(platform).get(vaultID);
  if (!vault) throw refuse(404, 'Vault not found.');
  // In a shared vault `mayRead` replaces the usual rule altogether, so even the `owner` gets in
  // only if it says so.
  const isOpen = vault.sharing ? vault.sharing.mayRead(user) : mayReadRecords(user, vault.owner);
  if (!isOpen) throw refuse(403, 'This vault is closed to you.');
  return vault;
}

function vaultRequest(platform: Platform, request: FastifyRequest): { user: User; vault: Vault } {
  const credentials = /^Basic (.+)$/.exec(headerOf(request, 'authorization'))?.[1] ?? '';
  // The decoded text is not split at a colon, as Basic credentials usually are: all of it is the
  // token.
  const token = Buffer.from(credentials, 'base64').toString();
  const user = userByVaultToken(platform, token);
  if (!user) throw refuse(401, 'The vault access token is not valid.');
  return { user, vault: openVault(platform, user, inputOf(request).text('vaultID')) };
}

const requestedVault = (platform: Platform, request: FastifyRequest) => vaultRequest(platform, request).vault;

/** For what would be new in the vault. */
function ownVault(platform: Platform, request: FastifyRequest): Vault {
  const vault = requestedVault(platform, request);
  // Documents already in a shared vault can still be changed, where `mayWrite` allows it. In any
  // other vault, whoever may read may also add.
  if (vault.sharing) throw refuse(403, 'Nothing can be added to this vault.');
  return vault;
}

function existingDocumentID(vault: Vault, request: FastifyRequest): string {
  const id = inputOf(request).text('documentID');
  // Asks with `has` and not for the text, because a document may exist with an empty text, as the
  // health record of a new vault does.
  if (!vault.documents.has(id)) throw refuse(404, 'Document not found.');
  return id;
}

function sentText(request: FastifyRequest): string {
  // Reads the body alone, without the path's parameters. An empty text counts as missing, so no
  // document can be emptied this way.
  const text = new Input(request.body).text('document');
  if (!text) throw refuse(422, 'The document is missing.');
  return text;
}

function sendBlob(reply: FastifyReply, vault: Vault, blobID: string) {
  const blob = vault.blobs.get(blobID);
  if (!blob) throw refuse(404, 'File not found.');
  // The platform also serves the app, so an uploaded page must never run on its origin.
  return reply.type(blob.contentType).header('Content-Disposition', 'attachment').send(blob.content);
}

/** Whose signed download link this is. */
function signerOf({ data }: Platform, link: Input): User {
  const user = data.users.find((candidate) => candidate.vault_access_key === link.text('access_key'));
  const expiration = link.text('expiration');
  // An expiration that is no date parses to NaN, and the comparison with NaN is false, so such a
  // link is refused like an expired one.
  if (user && Date.parse(expiration) > Date.now()) {
    // The expiration is hashed as the text that was sent, not as the parsed date; the signer must
    // have used exactly the same characters.
    const expected = createHmac('sha256', user.vault_secret_key).update(expiration).digest();
    const given = Buffer.from(link.text('signature'), 'base64url');
    // `timingSafeEqual` throws when the lengths differ. Comparing them first lets a missing or
    // shortened signature end in the 401 below.
    if (given.length === expected.length && timingSafeEqual(given, expected)) return user;
  }
  // An unknown key, a past expiration and a wrong signature get the same answer, which doesn't
  // tell which of them it was.
  throw refuse(401, 'This link is not valid.');
}

export const vaultArea: Area = {
  // Called for its side effect: `vaultOf` makes and stores the vault if there is none yet.
  userCreated: (user, platform) => void vaultOf(platform, user),

  visitStaged(visit, response, platform) {
    const { documents } = vaultOf(platform, platform.data.users.require(visit.patient_id));
    const reason = { name: 'reason', label: 'Reason for visit', response };
    // Encoded as the app would do it, so that `fromStoredText` can read it back. A text already
    // stored under this id is replaced.
    documents.set(visit.health_doc_id, toStoredText({ reason }));
  },

  routes(server, platform) {
    server.post(`${VAULT}/documents`, async (request) => {
      return { result: 'success', document_id: addDocument(ownVault(platform, request), sentText(request)) };
    });

    server.get(`${VAULT}/documents/:documentID`, async (request) => {
      const vault = requestedVault(platform, request);
      return { result: 'success', document: vault.documents.get(existingDocumentID(vault, request)) };
    });

    server.patch(`${VAULT}/documents/:documentID`, async (request) => {
      const { user, vault } = vaultRequest(platform, request);
      const documentID = existingDocumentID(vault, request);
      // `vaultRequest` has only settled that the user may read. In a shared vault, writing is
      // decided document by document.
      if (vault.sharing && !vault.sharing.mayWrite(user, documentID))
        throw refuse(403, "This document is another person's.");
      vault.documents.set(documentID, sentText(request));
      return { result: 'success' };
    });

    server.post(`${VAULT}/blobs`, async (request) => {
      const vault = ownVault(platform, request);
      // A body that isn't multipart is never asked for a file. It leaves `part` undefined and gets
      // the same 422 as a file sent under another field name.
      const part = request.isMultipart() ? await request.file() : undefined;
      if (part?.fieldname !== 'file') throw refuse(422, 'The file is missing.');
      const file = { filename: part.filename, contentType: part.mimetype, content: await part.toBuffer() };
      return { result: 'success', blob: { blob_id: addBlob(vault, file), blob_filename: file.filename } };
    });

    server.get(`${VAULT}/blobs/:blobID`, async (request, reply) =>
      sendBlob(reply, requestedVault(platform, request), inputOf(request).text('blobID')),
    );

    server.get('/vault/v1/download', async (request, reply) => {
      const link = inputOf(request);
      const signer = signerOf(platform, link);
      // The link's `request` is itself a stored text, which holds the ids of the vault and the
      // blob.
      const wanted = new Input(fromStoredText(link.text('request')));
      // The link opens only what its signer may read at the time of the download, so it stops
      // working once the signer loses access to the vault.
      return sendBlob(reply, openVault(platform, signer, wanted.text('vault_id')), wanted.text('blob_id'));
    });
  },

  switches(server, platform) {
    function vaultHolding(request: FastifyRequest): [Vault, string] {
      const id = inputOf(request).text('documentID');
      const vault = [...vaultsOf(platform).values()].find(({ documents }) => documents.has(id));
      if (!vault) throw refuse(404, 'Document not found.');
      return [vault, id];
    }

    server.get('/vault/documents/:documentID', async (request) => {
      const [vault, id] = vaultHolding(request);
      // `vaultHolding` has just found the id, so the fallback only satisfies the type of `get`.
      const text = vault.documents.get(id) ?? '';
      return { text, document: fromStoredText(text) };
    });

    server.post('/vault/documents/:documentID', async (request) => {
      const [vault, id] = vaultHolding(request);
      // Stored as given, without encoding. Unlike the PATCH route, this also takes an empty text.
      vault.documents.set(id, inputOf(request).text('text'));
      return { success: true };
    });
  },
};
