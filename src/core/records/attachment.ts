import type { ID } from './id';

/** A file attached to a visit. The server names it `filename`; one still being added has a `fileName`. */
export interface AttachmentRecord {
  /** Absent until the file is in the vault. */
  blob_id?: string;
  name?: string;
  filename?: string;
  fileName?: string;
  uri?: string;
  type?: string;
  vault_id?: string;
  /** The uploader. */
  user_id?: ID;
  created_at?: string;
}
