import { filterToUnique } from '#/core/utils/lists';
import { get } from '#/core/utils/records';
import { Actions } from './actions';
import { markErrorShown } from './shown-errors';

export type FormValues = Record<string, unknown>;

/** What a component needs of the `Form` that it holds. */
export interface FormHandle {
  /** Rejects with one `ValidationProblem`, or with a record whose `errors` lists them. */
  validate(): unknown;
  value(values?: FormValues): unknown;
  /** The names of the entries that no longer hold what they were filled with. */
  getChangedFields(): string[];
  clear(userInitiated?: boolean): unknown;
  /** Marks the fields, and throws as `validate` rejects. */
  refuse(message: string, fields: string[]): never;
}

export interface ValidationProblem {
  message: string;
  /** Settles when the field has been put right. */
  promise?: Promise<unknown>;
}

/** Reads, checks and fills the form that a component holds under a reference name, `form` unless given. */
export class Forms extends Actions {
  /** What a save that failed has sent. The server may hold some of it, so the next one sends these fields again. */
  private unsettledFields: readonly string[] = [];

  onFormReferenceSet(_form: FormHandle): void {}

  /** The `ref` for a component's form. */
  setFormReference(form: FormHandle | null): void {
    this.setReference('form', form);
    if (form) this.onFormReferenceSet(form);
  }

  /** Shows the problems in a toast and rejects with an error of type "Validation" when the form is not valid. */
  async validateFormData(formName = 'form'): Promise<void> {
    const form = getForm(this, formName);
    try {
      await form.validate();
    } catch (failure) {
      reject(this, failure);
    }
  }

  /** For values that are wrong only together: marks their fields, and fails as `validateFormData` does. */
  refuseFormData(message: string, fields: string[], formName = 'form'): never {
    const form = getForm(this, formName);
    try {
      return form.refuse(message, fields);
    } catch (failure) {
      return reject(this, failure);
    }
  }

  /** The form's values, by field name: after validating, or with `false` at once. */
  getFormData<Values extends object = FormValues>(validate: false, formName?: string): Values;
  getFormData<Values extends object = FormValues>(validate?: true, formName?: string): Promise<Values>;
  getFormData(validate = true, formName = 'form'): unknown {
    const read = () => withForm(this, formName, (form) => form.value());
    return validate ? this.validateFormData(formName).then(read) : read();
  }

  setFormData(values: object, formName = 'form'): void {
    withForm(this, formName, (form) => form.value({ ...values }));
  }

  clearFormData(userInitiated?: boolean, formName = 'form'): void {
    withForm(this, formName, (form) => form.clear(userInitiated));
  }

  hasFormDataChanged(): boolean {
    return this.listFieldsToSave().length > 0;
  }

  private listFieldsToSave(): string[] {
    return filterToUnique([...this.unsettledFields, ...getForm(this, 'form').getChangedFields()]);
  }

  /**
   * For a form that shows a stored record: hands over what was changed in it, and nothing else, since another device may
   * have changed the rest. Without a change it hands over nothing, and answers false.
   */
  async saveFormChanges(values: FormValues, save: (changes: FormValues) => Promise<unknown>): Promise<boolean> {
    const fields = this.listFieldsToSave();
    if (fields.length === 0) return false;
    this.unsettledFields = fields;
    await save(Object.fromEntries(Object.entries(values).filter(([name]) => fields.includes(name))));
    this.unsettledFields = [];
    return true;
  }

  /** Shows all messages in one toast, which closes by itself once every field has been put right. */
  defaultValidateErrorHandler(failure: unknown): string {
    const problems = [get(failure, 'errors') ?? failure].flat();
    const message = problems.map((problem) => get(problem, 'message', '')).join('. ');
    const removeToast = this.showToast({ type: 'error', message, origin: this.getToastOrigin() });
    const fixes = problems.map((problem) => get(problem, 'promise'));
    // Without a promise nothing tells when the problem is gone, and the toast would close before it was read.
    if (fixes.every(Boolean)) Promise.all(fixes).then(removeToast, () => {});
    return message;
  }
}

function getForm(component: Forms, name: string): FormHandle {
  const form: FormHandle | undefined = component.getReference(name) ?? Reflect.get(component, name);
  if (!form) throw new Error(`'${name}' reference must be present`);
  return form;
}

function reject(component: Forms, failure: unknown): never {
  const message = component.defaultValidateErrorHandler(failure);
  throw markErrorShown(Object.assign(new Error(message), { type: 'Validation' }));
}

function withForm(component: Forms, name: string, operation: (form: FormHandle) => unknown): unknown {
  const form = getForm(component, name);
  try {
    return operation(form);
  } catch (failure) {
    return reject(component, failure);
  }
}
