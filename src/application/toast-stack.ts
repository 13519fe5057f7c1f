import type { ResolveArgs } from '#/component/store-binding';
import { isFailureOf, type ToastOrigin, type ToastRequest, toElsewhere } from '#/component/toasts';
import { generateUniqueComponentID } from '#/framework/component/registry';
import { ApplicationCore } from './services';

export interface ToastEntry {
  id: string;
  toastItem: ToastRequest;
  /** As they were given: any of them removes the entry again. */
  requests: ToastRequest[];
  toldAt: number;
}

/** In milliseconds. Whoever leaves a page sooner was about to leave it anyway, and takes for done what has just failed. */
const TIME_TO_NOTICE = 1500;

function addToast(stack: ToastEntry[], request: ToastRequest): ToastEntry[] {
  const { type, message, origin, change, isLoss = false } = request;
  const kept = stack.find(({ toastItem: shown }) => {
    return shown.type === type && Boolean(shown.isLoss) === isLoss && (!isLoss || shown.message === message);
  });
  const entry = {
    id: kept?.id ?? request.id ?? generateUniqueComponentID('Toast'),
    toastItem: kept ? { ...kept.toastItem, message, origin, change } : { ...request, overlay: request.overlay ?? true },
    requests: [...(kept?.requests ?? []), request],
    toldAt: Date.now(),
  };
  const hides = ({ toastItem: shown }: ToastEntry) =>
    // Good news of the step before would cover a failure, and pass for its outcome.
    (type === 'error' && shown.type === 'success' && shown.overlay) ||
    // The reason alone is no longer worth a word.
    (isLoss && shown.type === type && !shown.isLoss) ||
    // Another try has failed, too.
    (change !== undefined && shown.change?.key === change.key);
  return [...stack.filter((other) => other !== kept && !hides(other)), entry].sort((a, b) =>
    a.toastItem.type < b.toastItem.type ? -1 : 1,
  );
}

function isMeant(entry: ToastEntry, item: ToastEntry | ToastRequest | string): boolean {
  if (typeof item === 'string') return entry.id === item || entry.toastItem.change?.key === item;
  return entry.id === item.id || entry.requests.some((request) => request === item);
}

/** One toast for each type, and one for each loss, in the order of the types' names. */
export class ToastStack extends ApplicationCore.getComponentClass() {
  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), ...this.getState<{ toastStack: ToastEntry[] }>({ toastStack: [] }) };
  }

  getToasts(): ToastEntry[] {
    return this.getState('toastStack');
  }

  /**
   * A toast of a type that shows already only changes that one's message. The answer removes all that show now, but no
   * loss that was told of before.
   */
  pushToast(...requests: ToastRequest[]): () => void {
    const toastStack = requests.reduce(addToast, this.getToasts());
    this.setState({ toastStack });
    const isOwn = (entry: ToastEntry) => requests.some((request) => entry.requests.includes(request));
    return () => this.popToast(...toastStack.filter((entry) => isOwn(entry) || !entry.toastItem.isLoss));
  }

  override popToast(...items: (ToastEntry | ToastRequest | string)[]): void {
    const toastStack = this.getToasts().filter((entry) => !items.some((item) => isMeant(entry, item)));
    if (toastStack.length < this.getToasts().length) this.setState({ toastStack });
  }

  /** Leaves a message that has taken the failure's place. */
  popFailure(origin: ToastOrigin, orLoss?: boolean): void {
    this.popToast(...this.getToasts().filter(({ toastItem }) => isFailureOf(toastItem, origin, orLoss)));
  }

  /** Leaves what tells of a success or of a loss, and a failed change that can have gone unnoticed. */
  override popAllToasts(): void {
    const isToStay = ({ toastItem: { type, isLoss, change }, toldAt }: ToastEntry) =>
      type === 'success' || isLoss || (change && Date.now() < toldAt + TIME_TO_NOTICE);
    this.popToast(...this.getToasts().filter((entry) => !isToStay(entry)));
  }

  /** For when another page shows: what is still told of a failed change then names the visit, and stays. */
  protected takeToastsAlong(): void {
    const toastStack = this.getToasts().map((entry) => ({ ...entry, toastItem: toElsewhere(entry.toastItem) }));
    this.setState({ toastStack });
  }

  popLastToast(): void {
    this.popToast(...this.getToasts().slice(-1));
  }
}
