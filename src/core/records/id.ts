/** A record's id. The server numbers most records, but links, guests and the vault use texts. */
export type ID = number | string;

/** A record or its id, as selectors take it. Any object that carries the id will do. */
export type RecordOrID = { id?: ID | null } | ID | null | undefined;
