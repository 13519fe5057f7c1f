/*
 * Runs the API's vault calls against the practice platform: documents, the right to open them,
 * files and signed links. `openVault` signs an account in and gives the `access` that the tests
 * spread into their calls. Where a test needs the stored text itself, `practice.callSwitch` sets
 * or reads it without going through the API.
 */
import { getAttachmentLink } from '#/features/chart/triggers/attachment-link';
import { http } from '#/phone/network/http';
import { DataStore } from '#/store/data-store';
import { readLocalFile } from '#/testing/node-http';
import { createAPI, signIn, usePracticePlatform } from '#/testing/practice-api';
import { getStatus } from '../api-error';
import { UNREADABLE_DOCUMENT_TEXT } from './document-format';

const practice = usePracticePlatform();

/**
 * Each call makes an API of its own and signs in there, so one test can hold the tokens of several
 * people side by side.
 */
async function openVault(email = 'patient@example.test') {
  const triggerAnalyticsEvent = jest.fn();
  const api = await createAPI({ application: { triggerAnalyticsEvent } });
  const user = await signIn(api, email);
  const access = { vaultID: user.vault_vault_id ?? '', vaultAccessToken: user.vault_access_token };
  // `btoa` takes characters up to U+00FF only and throws on others, so the content has to be
  // plain. The type is a PNG whatever the content is.
  const upload = (content: string, name: string) =>
    api.zemloxAPI.uploadBlob({ ...access, blob: { uri: `data:;base64,${btoa(content)}`, type: 'image/png', name } });
  return { vault: api.zemloxAPI, user, access, upload, triggerAnalyticsEvent };
}

describe('the vault', () => {
  it('keeps a document, and reports each call without its content', async () => {
    const { vault, access, triggerAnalyticsEvent } = await openVault();
    const { document_id: documentID } = await vault.addDocument({ ...access, document: { notes: 'first' } });
    // Cyrillic letters do not fit into `btoa` as they are, and a bare percent sign breaks URI
    // decoding, so both have to survive the way there and back.
    await vault.updateDocument({ ...access, documentID, document: { notes: 'боль 100%' } });

    expect((await vault.getDocument({ ...access, documentID })).document).toEqual({ notes: 'боль 100%' });
    // The first event has to be that of `addDocument`, so signing in may report none. The match is
    // exact: content added to `extraData` would fail it.
    expect(triggerAnalyticsEvent).toHaveBeenNthCalledWith(1, {
      action: 'API',
      actionTarget: 'Zemlox',
      targetType: 'POST',
      targetName: 'addDocument',
      value: 'success',
      extraData: [access.vaultID, documentID],
    });
  });

  it('opens to the practice’s provider, but not to another patient or a wrong token', async () => {
    const { vault, user, access } = await openVault();
    // Gives a status for success and failure alike. The token comes after `access` and so takes
    // the place of the patient's own, while the vault and the document stay the patient's.
    const read = (vaultAccessToken?: string | null) =>
      vault
        .getDocument({ ...access, vaultAccessToken, documentID: user.vault_health_doc_id ?? '' })
        .then(() => 200, getStatus);

    expect(await read((await openVault('provider@example.test')).access.vaultAccessToken)).toBe(200);
    // A valid token without the right to this vault gives 403, an unknown one 401.
    expect(await read((await openVault('family@example.test')).access.vaultAccessToken)).toBe(403);
    expect(await read('wrong')).toBe(401);
  });

  // The first is proper base64 around JSON that breaks off, the second no base64 at all, so
  // reading fails at different steps.
  it.each([btoa('{"messages":[{"cut'), '*not base64*'])(
    'writes no transcript over the unreadable text %s',
    async (text) => {
      const { vault, access } = await openVault();
      const { document_id: documentID } = await vault.addDocument({ ...access, document: {} });
      await practice.callSwitch(`/vault/documents/${documentID}`, { text });

      // The failed read is let pass: the update has to be refused after it too.
      await vault.getDocument({ ...access, documentID }).catch(() => {});
      const update = vault.updateDocument({ ...access, documentID, document: { messages: [] } });
      await expect(update).rejects.toThrow(UNREADABLE_DOCUMENT_TEXT);
      // A rejected update could still have written something, so the stored text is compared as
      // well.
      expect(await practice.callSwitch(`/vault/documents/${documentID}`)).toMatchObject({ text });
    },
  );

  it('downloads two files of one name side by side, whatever the name says', async () => {
    const { vault, user, access, upload } = await openVault();
    // `getPHIDocument` is given no token here, only a store in which the user is signed in.
    const store = new DataStore();
    void store.multiDispatchUpdate({
      data: { users: [user], session: { currentUserID: user.id, masterUserID: user.id } },
    });
    const download = async (content: string) => {
      const { blob_id } = await upload(content, 'rash.png');
      const record = { vaultID: access.vaultID, blob_id, filename: '../../rash.PNG' };
      return vault.getPHIDocument({ getStore: () => store }, record);
    };

    const paths = [await download('monday'), await download('friday')];
    // The last part of the path is `blob-` and word characters, not the given name; of that only
    // the ending remains, in small letters.
    expect(paths[0]).toMatch(/^file:\/\/.*ombrix-cache-\w+\/blob-\w+\.png$/);
    // Read after both downloads. Had they shared a path, both would say `friday`.
    expect((await Promise.all(paths.map(readLocalFile))).map(String)).toEqual(['monday', 'friday']);
    await expect(vault.getBlob({ ...access, blobID: 'gone', fileName: 'x.png' })).rejects.toThrow('File not found.');
  });

  it('hands out a file under a signed link only', async () => {
    const { vault, user, access, upload } = await openVault();
    const { blob_id } = await upload('scan', 'scan.png');
    // The request goes out without headers, so the link alone has to open the file. Only the
    // secret differs between the two calls.
    const follow = (vault_secret_key: string) => {
      const input = { blob_id, vault_id: access.vaultID, access_key: user.vault_access_key ?? '', vault_secret_key };
      const url = getAttachmentLink(vault.getHostConfiguration().ZEMLOX_ENDPOINT, input);
      return http.request({ method: 'GET', url, headers: {}, timeLimit: 10_000 });
    };
    expect(await follow(user.vault_secret_key ?? '')).toMatchObject({ status: 200, text: 'scan' });
    expect(await follow('guessed')).toMatchObject({ status: 401 });
  });
});
