export type PermissionKind = 'storage' | 'location' | 'photo' | 'camera' | 'microphone';

export interface Permissions {
  /** Asks for what isn't granted yet; `all` is true when every one of them is granted. */
  requestPermissions(kinds: PermissionKind | PermissionKind[]): Promise<{ all: boolean }>;
}

/** Asks in turn, since the system shows one prompt at a time. A kind without a request needs no permission. */
export function createPermissions(requests: Partial<Record<PermissionKind, () => Promise<boolean>>>): Permissions {
  return {
    async requestPermissions(kinds) {
      let all = true;
      for (const kind of [kinds].flat()) {
        if ((await requests[kind]?.()) === false) all = false;
      }
      return { all };
    },
  };
}
