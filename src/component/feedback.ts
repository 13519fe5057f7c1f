import type { ReactElement } from 'react';
import type { AnalyticsEvent } from '#/api/analytics/analytics-event';
import { getLoggableFacts } from '#/api/loggable-facts';
import { SilentError } from '#/core/silent-error';
import { get } from '#/core/utils/records';
import { links } from '#/phone/links/links';
import { getFailedChange, getNoticeKey } from '#/store/follow-change';
import { Appearance } from './appearance';
import type { LogoutOptions, SideBarInfo } from './application-services';
import type { PageServices } from './component-context';
import { getErrorText } from './error-text';
import type { AlertOptions, ConfirmOptions, ModalCloser, ModalContext } from './modal-context';
import { markErrorShown } from './shown-errors';
import { type FailedChange, type ToastAction, type ToastOrigin, type ToastRequest, toElsewhere } from './toasts';
import { nameVisit } from './visit-name';

/** Whoever has gone on to another page takes for done what they asked for here. */
function isLeftBehind(component: Feedback & Pick<PageServices, 'hasBeenLeft'>): boolean {
  const page = component.hasBeenLeft ? component : component.getParentPage();
  return !component.canUpdateState() || Boolean(page?.hasBeenLeft?.());
}

/** Toasts, modals, error texts and analytics: what a component tells the person and the practice. */
export class Feedback extends Appearance {
  /** The action that was started, or failed, last. */
  _latestAction: string | undefined;

  getModalContext(): ModalContext {
    return this.getReference<ModalContext>('modalContext') ?? this.context.modalContext ?? this.getApp();
  }

  /** Returns a function that closes the modal. */
  pushModal(modal: ReactElement): ModalCloser {
    return this.getModalContext().pushModal(modal);
  }

  popAllModals(): void {
    this.getModalContext().popAllModals();
  }

  showAlertModal(options: AlertOptions): ModalCloser {
    return this.getModalContext().showAlertModal(options);
  }

  showConfirmModal(options: ConfirmOptions): ModalCloser {
    return this.getModalContext().showConfirmModal(options);
  }

  /** Returns a function that removes the toast. */
  showToast(toast: ToastRequest): () => void {
    return this.getApp().pushToast(toast);
  }

  popToast(...toasts: (ToastRequest | string)[]): void {
    this.getApp().popToast(...toasts);
  }

  popAllToasts(): void {
    this.getApp().popAllToasts();
  }

  /** A dialog that is opened anew takes down what the former one showed, hence the class. */
  getToastOrigin(action = this._latestAction): ToastOrigin {
    return { componentClass: this.constructor, action };
  }

  showToastError(error: unknown, action?: ToastAction, overlay?: boolean): () => void {
    markErrorShown(error);
    if (error instanceof SilentError) return () => {};
    const message = this.getErrorMessage(error);
    const change = this.describeFailedChange(error, message);
    const toast: ToastRequest = { type: 'error', message, action, overlay, origin: this.getToastOrigin(), change };
    return this.showToast(isLeftBehind(this) ? toElsewhere(toast) : toast);
  }

  private describeFailedChange(error: unknown, message: string): FailedChange | undefined {
    const failed = getFailedChange(error);
    if (!failed) return undefined;
    const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, failed.visit));
    const name = [visit && nameVisit(this, visit), failed.item?.name].filter(Boolean).join(', ');
    const messageElsewhere = message.startsWith(name) ? message : `${name}: ${message}`;
    return { key: getNoticeKey(failed), messageElsewhere };
  }

  /** Says what has not been done, though the person goes on as if it were. It stays until they close it. */
  showLoss(message: string): () => void {
    return this.showToast({ type: 'error', message, isLoss: true });
  }

  /** Hands an address to the system. Its own error would quote the address, which may hold a secret. */
  async openURL(url: string): Promise<void> {
    await links.openURL(url).catch(() => this.showToastError(this.langTerm('error_generic_error_message')));
  }

  /** Says what the person has to choose or change. The next work that the component does takes it down. */
  showComplaint(message: string): () => void {
    return this.showToast({ type: 'error', message, origin: { ...this.getToastOrigin(), isComplaint: true } });
  }

  showToastSuccess(message: string | ToastRequest, action?: ToastAction, overlay?: boolean): () => void {
    if (typeof message === 'string') return this.showToast({ type: 'success', message, action, overlay });
    return this.showToast({ ...message, overlay: overlay ?? message.overlay });
  }

  getErrorMessage(error: unknown): string {
    const text = getErrorText(error, this.getCurrentLocale(), this.getAPI().getErrorMessage);
    console.info('An error happened!', getLoggableFacts(error));
    return text;
  }

  /** Throws an error with a `type`. An `originalError` among the extras is told after the message. */
  throwError(type: string, message: string, extra: Record<string, unknown> = {}): never {
    const { originalError } = extra;
    if (originalError instanceof SilentError) throw originalError;
    const cause = originalError instanceof Error && { originalErrorMessage: this.getErrorMessage(originalError) };
    throw Object.assign(new Error(message), { type }, extra, cause);
  }

  errorIsType(type: string, error: unknown): boolean {
    return Boolean(type) && get(error, 'type') === type;
  }

  /** Adds the current area, flow, page and role, and queues the event. No failure reaches the caller. */
  triggerAnalyticsEvent(event: AnalyticsEvent): void {
    const warn = () => console.warn('An analytics event could not be queued');
    try {
      const navigation = this.getNavigationService();
      const queued = this.analyticsAPI('event', {
        area: navigation.getCurrentArea(),
        flow: navigation.getCurrentFlow(),
        page: navigation.getCurrentPage(),
        role: this.getStore(({ state, selectors }) => selectors.getCurrentUser(state)?.role),
        ...event,
      });
      Promise.resolve(queued).catch(warn);
    } catch {
      warn();
    }
  }

  /** Keeps the session alive: controls call it at every press and focus. */
  triggerUserInteraction(): void {
    const app = this.findApp();
    if (!app) return;
    app._lastUserInteraction = Date.now();
    app.keepAliveHeartbeat(false);
  }

  toggleSideBar(visible?: boolean, sticky?: boolean, info?: SideBarInfo): void {
    this.getApp().toggleSideBar(visible, sticky, info);
  }

  isSideBarOpen(): boolean {
    return this.getApp().isSideBarOpen();
  }

  /** Signs out, after asking unless `confirmation` is false. */
  async userLogout(options: LogoutOptions = {}): Promise<void> {
    const app = this.getApp();
    if (options.confirmation === false) {
      await app.logout(options);
      return;
    }
    const hasUnsaved = this.getStore(({ state, selectors }) => selectors.hasFailedHealthWrite(state));
    const question = this.langTerm('are_you_sure_you_want_to_log_out');
    app.showConfirmModal({
      title: this.langTerm('logout'),
      message: hasUnsaved ? `${this.langTerm('unsaved_changes_at_logout')} ${question}` : question,
      onConfirm: () => app.logout(options),
    });
  }
}
