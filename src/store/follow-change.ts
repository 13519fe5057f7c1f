import type { ID } from '#/core/records/id';
import type { VisitOrID } from '#/core/records/visit';
import { get } from '#/core/utils/records';

/** One of several things that a subject can hold. */
export interface Item {
  /** What tells it from the others. The name does where there is none. */
  id?: ID | null;
  /** In the words of whoever reads of its failure. */
  name?: string | null;
}

export interface Change {
  /** What is changed, such as "charge of visit 7". Whoever shows it asks `selectors.isBeingWritten`. */
  subject: string;
  /** Of which visit, where it is one's. A failure that is read on another page names it. */
  visit?: VisitOrID;
  /** Which one, where the subject can hold several, such as a visit's drugs. Without this all are the same thing. */
  item?: Item;
}

/** What the notice of a failure goes by. */
export const getNoticeKey = ({ subject, item }: Change) => [subject, item?.id || item?.name].filter(Boolean).join(': ');

const failures = new WeakMap<object, Change>();

/** The change that was not made, or may not have been, also where the error was given another wording since. */
export function getFailedChange(error: unknown): Change | undefined {
  if (!(error instanceof Error)) return undefined;
  return failures.get(error) ?? getFailedChange(get(error, 'originalError'));
}

/** Lets a failure be told as what it is: nothing was changed. The notice goes once another try has succeeded. */
export async function followChange<Result>(
  writer: { popToast(key: string): void },
  change: Change,
  make: () => Promise<Result>,
): Promise<Result> {
  try {
    const result = await make();
    writer.popToast(getNoticeKey(change));
    return result;
  } catch (error) {
    if (error instanceof Error) failures.set(error, change);
    throw error;
  }
}
