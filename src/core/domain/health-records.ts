import type { UserRecord } from '#/core/records/user';

type MaybeUser = Partial<UserRecord> | null | undefined;

/** The reference to a user's own health document, to be opened with the current user's token. */
export function generateHealthRecordFromUser(user: MaybeUser, currentUser: MaybeUser) {
  if (!user || !currentUser) return undefined;
  return {
    awaitingData: true,
    blob: false,
    vaultID: user.vault_vault_id,
    documentID: user.vault_health_doc_id,
    id: user.vault_health_doc_id,
    vaultAccessToken: currentUser.vault_access_token,
    ts: Date.now(),
  };
}
