import type { View } from 'react-native';
import type { FocusableComponent } from '#/component/focusable';
import type { ID } from '#/core/records/id';

/** What a form needs of a field, or of a form inside it. */
export interface FormMember extends FocusableComponent {
  getComponentID(): string;
  getFieldName(): string | undefined;
  /** True for a member that goes without its name where another member has the same. */
  yieldsName?(): boolean;
  value(value?: unknown): unknown;
  /** Whether it holds something else than it was given to begin with. */
  hasChanged(): boolean;
  /** A field's own. Nothing for a form inside another. */
  getView?(): View | null;
  /** Marks it, until the value changes. The promise settles then. */
  setError?(message: string): Promise<void>;
  /** Takes an error back too. */
  clearValue(userInitiated?: boolean): unknown;
  clearError(): void;
  validate(value: unknown, options: { formData: object }): Promise<unknown>;
}

/** What a member needs of the form around it. */
export interface ParentForm {
  props: { about?: ID };
  registerFormField(member: FormMember): void;
  unregisterFormField(member: FormMember): void;
  getFocusableContext(all?: boolean): FocusableComponent[] | undefined;
}
