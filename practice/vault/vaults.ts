import { areaState, type Platform } from '../area';
import { randomHex } from '../data/tokens';
import type { User } from '../data/user';
import type { Visit } from '../data/visit';

export interface StoredFile {
  filename: string;
  contentType: string;
  content: Buffer;
}

/** One person's documents and files. */
export interface Vault {
  owner: User;
  /** Each text exactly as it came. */
  documents: Map<string, string>;
  blobs: Map<string, StoredFile>;
  /** Takes the place of the owner's rule, for a vault that several people share. Nobody adds to such a vault. */
  sharing?: { mayRead(user: User): boolean; mayWrite(user: User, documentID: string): boolean };
}

export const vaultsOf = areaState(() => new Map<string, Vault>());

/** A user's vault, which starts with an empty health record. */
export function vaultOf(platform: Platform, owner: User): Vault {
  const vaults = vaultsOf(platform);
  const vault = vaults.get(owner.vault_vault_id) ?? {
    owner,
    documents: new Map([[owner.vault_health_doc_id, '']]),
    blobs: new Map(),
  };
  vaults.set(owner.vault_vault_id, vault);
  return vault;
}

/** Not always the patient's: a visit that was transferred to a new dependent stays in the guarantor's vault. */
export function vaultOfVisit(platform: Platform, visit: Visit): Vault {
  return vaultsOf(platform).get(visit.vault_id) ?? vaultOf(platform, platform.data.users.require(visit.patient_id));
}

/** The text that the app would store for a document. For seeds: `addDocument(vault, toStoredText({ reason }))`. */
export function toStoredText(document: object): string {
  const encodeTexts = (_key: string, value: unknown) => (typeof value === 'string' ? encodeURIComponent(value) : value);
  return Buffer.from(JSON.stringify({ ...document, __ox: 1 }, encodeTexts), 'latin1').toString('base64');
}

/** The document behind a stored text; null when there is none to be read. */
export function fromStoredText(text: string): unknown {
  try {
    return JSON.parse(Buffer.from(text, 'base64').toString('latin1') || '{}', (key, value: unknown) => {
      if (key === '__ox') return undefined;
      return typeof value === 'string' ? decodeURIComponent(value) : value;
    });
  } catch {
    return null;
  }
}

/** Gives the new document's id. */
export function addDocument(vault: Vault, text = ''): string {
  const id = randomHex(24);
  vault.documents.set(id, text);
  return id;
}

/** Gives the new blob's id. */
export function addBlob(vault: Vault, file: StoredFile): string {
  const id = randomHex(24);
  vault.blobs.set(id, file);
  return id;
}

function moveEntry<Value>(key: string, from: Map<string, Value>, to: Map<string, Value>): void {
  const value = from.get(key);
  if (value === undefined) return;
  from.delete(key);
  to.set(key, value);
}

/** A visit's answers and files follow it to another patient, so that nobody's vault holds another's complaint. */
export function moveVisitRecords(platform: Platform, visit: Visit, patientID: number): void {
  const from = vaultOfVisit(platform, visit);
  const to = vaultOf(platform, platform.data.users.require(patientID));
  moveEntry(visit.health_doc_id, from.documents, to.documents);
  for (const { blob_id } of visit.attachments) moveEntry(blob_id, from.blobs, to.blobs);
  visit.vault_id = to.owner.vault_vault_id;
}
