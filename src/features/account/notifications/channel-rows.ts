import type { FormValues } from '#/component/forms';
import { toStoredPhone } from '#/core/domain/contact-details';
import type { IconName } from '#/core/icons/icon-map';
import type { ChannelRecord } from '#/core/records/channel';
import { get } from '#/core/utils/records';
import type { TextTermKey } from '#/locales/terms';

interface ChannelKindEntry {
  caption: TextTermKey;
  icon: IconName;
  validate: string;
}

/** A channel of another kind gets no row, and is left alone. */
export const CHANNEL_KINDS = {
  sms: { caption: 'sms_notification', icon: 'chat-bubble-reply', validate: 'required,phone' },
  voice: { caption: 'voice_notification', icon: 'phone-call-ringing', validate: 'required,phone' },
  email: { caption: 'email_notification', icon: 'letter', validate: 'required,email' },
} as const satisfies Record<string, ChannelKindEntry>;

export type ChannelKind = keyof typeof CHANNEL_KINDS;

const isChannelKind = (kind: string | undefined): kind is ChannelKind =>
  kind !== undefined && Object.hasOwn(CHANNEL_KINDS, kind);

export interface ChannelRow {
  /** Its own for as long as the panel is open, whatever id the server gives a new channel. */
  key: string;
  kind: ChannelKind;
  isDefault: boolean;
  /** As the server holds it; nothing for a row that has yet to be saved. */
  stored?: ChannelRecord;
}

export function toChannelRows(channels: readonly ChannelRecord[]): ChannelRow[] {
  return channels.flatMap((stored) => {
    const { id, kind } = stored;
    return isChannelKind(kind) ? [{ key: `stored-${id}`, kind, isDefault: stored.default === true, stored }] : [];
  });
}

/** The row with what the store holds of its channel by now. */
export function withNewest(row: ChannelRow, channels: readonly ChannelRecord[]): ChannelRow {
  const stored = channels.find(({ id }) => id === row.stored?.id);
  return stored ? { ...row, stored } : row;
}

let lastNewRow = 0;

export const createChannelRow = (kind: ChannelKind): ChannelRow => ({
  key: `new-${++lastNewRow}`,
  kind,
  isDefault: false,
});

export const activeFieldOf = ({ key }: ChannelRow) => `active.${key}`;
export const targetFieldOf = ({ key }: ChannelRow) => `target.${key}`;

/** What the row's fields hold. */
export function readRow(row: ChannelRow, values: FormValues): { target: string; is_active: boolean } {
  return {
    target: get(values, targetFieldOf(row), '') ?? '',
    is_active: get(values, activeFieldOf(row)) === true,
  };
}

/** As a field holds it, however the server writes the number. */
const toFieldText = ({ kind }: ChannelRow, target: string | null | undefined) =>
  kind === 'email' ? (target ?? '') : toStoredPhone(target);

/** What the row's fields hold otherwise than the stored channel. */
export function getRowChanges(row: ChannelRow, values: FormValues): Partial<ChannelRecord> {
  const { target, is_active } = readRow(row, values);
  const { stored } = row;
  return {
    ...(stored && toFieldText(row, stored.target) !== toFieldText(row, target) && { target }),
    ...(stored && Boolean(stored.is_active) !== is_active && { is_active }),
  };
}
