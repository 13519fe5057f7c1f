import { links } from './links';

export type ShareTarget = 'twitter' | 'facebook' | 'email';

export interface Shared {
  message: string;
  url: string;
}

export interface Share {
  /** Opens the target's own form, filled in: in its app if the phone has it, else in the browser. */
  to(target: ShareTarget, shared: Shared): Promise<void>;
}

const encode = encodeURIComponent;

/** The address that opens the mail program with a new message. */
export function toMailAddress({
  to,
  subject = '',
  body = '',
}: {
  to?: string | null;
  subject?: string;
  body?: string;
}) {
  return `mailto:${encode(to ?? '').replace('%40', '@')}?subject=${encode(subject)}&body=${encode(body)}`;
}

const ADDRESSES: Record<ShareTarget, (shared: Shared) => string> = {
  twitter: ({ message, url }) => `https://twitter.com/intent/tweet?text=${encode(message)}&url=${encode(url)}`,
  facebook: ({ message, url }) =>
    `https://www.facebook.com/sharer/sharer.php?u=${encode(url)}&quote=${encode(message)}`,
  email: ({ message, url }) => toMailAddress({ body: `${message} ${url}` }),
};

export const share: Share = {
  to: (target, shared) => links.openURL(ADDRESSES[target](shared)),
};
