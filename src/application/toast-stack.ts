import type { ResolveArgs } from '#/component/store-binding';
import { isFailureOf, type ToastOrigin, type ToastRequest } from '#/component/toasts';
import { generateUniqueComponentID } from '#/framework/component/registry';
import { ApplicationCore } from './services';

export interface ToastEntry {
  id: string;
  toastItem: ToastRequest;
  /** As they were given: any of them removes the entry again. */
  requests: ToastRequest[];
}

function addToast(stack: ToastEntry[], request: ToastRequest): ToastEntry[] {
  const kept = stack.find(({ toastItem }) => toastItem.type === request.type);
  const entry = {
    id: kept?.id ?? request.id ?? generateUniqueComponentID('Toast'),
    toastItem: kept
      ? { ...kept.toastItem, message: request.message, origin: request.origin }
      : { ...request, overlay: request.overlay ?? true },
    requests: [...(kept?.requests ?? []), request],
  };
  // Good news of the step before would cover a failure, and pass for its outcome.
  const hides = ({ toastItem }: ToastEntry) =>
    request.type === 'error' && toastItem.type === 'success' && toastItem.overlay;
  return [...stack.filter((other) => other !== kept && !hides(other)), entry].sort((a, b) =>
    a.toastItem.type < b.toastItem.type ? -1 : 1,
  );
}

function isMeant(entry: ToastEntry, item: ToastEntry | ToastRequest | string): boolean {
  if (typeof item === 'string') return entry.id === item;
  return entry.id === item.id || entry.requests.some((request) => request === item);
}

/** One toast for each type, in the order of the types' names. */
export class ToastStack extends ApplicationCore.getComponentClass() {
  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), ...this.getState<{ toastStack: ToastEntry[] }>({ toastStack: [] }) };
  }

  getToasts(): ToastEntry[] {
    return this.getState('toastStack');
  }

  /** A toast of a type that shows already only changes that one's message. The answer removes all that show now. */
  pushToast(...requests: ToastRequest[]): () => void {
    const toastStack = requests.reduce(addToast, this.getToasts());
    this.setState({ toastStack });
    return () => this.popToast(...toastStack);
  }

  override popToast(...items: (ToastEntry | ToastRequest | string)[]): void {
    const toastStack = this.getToasts().filter((entry) => !items.some((item) => isMeant(entry, item)));
    if (toastStack.length < this.getToasts().length) this.setState({ toastStack });
  }

  /** Leaves a message that has taken the failure's place. */
  popFailure(origin: ToastOrigin): void {
    this.popToast(...this.getToasts().filter(({ toastItem }) => isFailureOf(toastItem, origin)));
  }

  /** Leaves the toast that tells of a success. */
  override popAllToasts(): void {
    this.popToast(...this.getToasts().filter(({ toastItem }) => toastItem.type !== 'success'));
  }

  popLastToast(): void {
    this.popToast(...this.getToasts().slice(-1));
  }
}
