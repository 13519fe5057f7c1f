import type { ReactNode } from 'react';
import { Text } from 'react-native';
import type { DelayHandle } from '#/framework/component/delays';
import { type PassedProps, passProps } from '#/framework/component/props';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { pauseBriefly } from '#/phone/device/brief-pause';
import { HealthDocuments } from './health-documents';
import { isErrorDealtWith } from './shown-errors';

const FAILURE_STYLE = { padding: 16, textAlign: 'center', color: '#333333', backgroundColor: '#FFFFFF' } as const;

/**
 * The class under every component. It is built in layers, one file each: service-access, store-binding, appearance,
 * feedback, actions, forms, health-documents.
 */
export class ComponentBase extends HealthDocuments {
  /** The records merged left to right, less `id`, `ref`, `children` and `key`: for handing on to a child. */
  safePassProps<Records extends (object | null | undefined)[]>(...records: Records): PassedProps<Records> {
    return passProps(...records);
  }

  /** Runs the operation once a burst of calls with this name has paused for the given time, or the phone is locked. */
  pending(operation: () => unknown, milliseconds: number, name: string): DelayHandle {
    return this.delay(operation, milliseconds, name, pauseBriefly);
  }

  /**
   * Runs work that nobody waits for, such as the handler of a touch. A failure that the person has been shown ends
   * here; any other is reported.
   */
  runHandler(work: () => unknown): void {
    this._runtime.guard(work);
  }

  /** An `onSubmitEditing` for a form's last field: the keyboard's key sends the form, and the focus stays. */
  submitWith(send: () => unknown): () => false {
    return () => {
      this.runHandler(send);
      return false;
    };
  }

  override onComponentError(error: unknown, componentStack?: string): void {
    if (isErrorDealtWith(error)) return;
    const app = this.findApp();
    if (app) app.reportError(error, { componentStack });
    else super.onComponentError(error, componentStack);
  }

  /** Asks nothing of theme or store, since either may be what failed. */
  override renderFailure(): ReactNode {
    return (
      <Text role="alert" style={FAILURE_STYLE}>
        {langTerm(this.context.locale ?? DEFAULT_LOCALE, 'error_generic_error_message')}
      </Text>
    );
  }
}
