import { isValidElement, type ReactElement } from 'react';
import type { DialogButton, DialogButtons } from './dialog-types';

export type ButtonRow = [group: string, buttons: (DialogButton | ReactElement)[]];

/** Numbered groups in ascending order, then named ones as they first appear: the order of a record's keys. */
export function groupIntoRows(buttons: DialogButtons): ButtonRow[] {
  const rows: Record<string, ButtonRow[1]> = Object.create(null);
  for (const button of buttons) {
    if (button) (rows[isElement(button) ? 0 : button.group || 0] ??= []).push(button);
  }
  return Object.entries(rows);
}

export function isElement(entry: DialogButton | ReactElement): entry is ReactElement {
  return isValidElement(entry);
}
