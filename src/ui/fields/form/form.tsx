import { cloneElement, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import type { ComponentContext } from '#/component/component-context';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import { Focusable, type FocusableProps, type FocusReferenceRequest } from '#/component/focusable';
import type { FormValues, ValidationProblem } from '#/component/forms';
import type { ID } from '#/core/records/id';
import { filterToUnique } from '#/core/utils/lists';
import { get, set } from '#/core/utils/records';
import type { StyleValue } from '#/framework/theme/style';
import type { FormCellProps } from '#/ui/fields/field/field-props';
import { type FormCell, type GridOptions, layOutCells } from './form-grid';
import type { FormMember } from './form-member';
import { formStyles } from './form-styles';

export interface FormProps extends ComponentProps, FocusableProps, FormCellProps, GridOptions {
  fieldSpacing?: number;
  horizontalFieldSpacing?: number;
  verticalFieldSpacing?: number;
  /** For every cell. */
  fieldWrapperStyle?: StyleValue;
  /** Locks all fields, as while they are saved: what is entered then would be lost. */
  disabled?: boolean;
  /** Which one it is, where one form serves several things in turn: what was typed for one never comes back for another. */
  about?: ID;
  /** Keeps a form inside another out of that one's data and validation. */
  skipFormRegistration?: boolean;
}

/** Of `compareDocumentPosition`. */
const PRECEDING = 2;

export interface FormProblem extends ValidationProblem {
  type?: string;
  field?: { id: string; element: FormMember; field: string | undefined; value: unknown };
}

/** Unlike `get` it tells null, which empties a field, from a missing entry, which leaves it alone. */
function valueAt(data: unknown, name: string): unknown {
  const dot = name.lastIndexOf('.');
  const holder = dot < 0 ? data : get(data, name.slice(0, dot));
  const key = name.slice(dot + 1);
  return holder instanceof Object && Object.hasOwn(holder, key) ? Reflect.get(holder, key) : undefined;
}

async function findProblems(member: FormMember, formData: FormValues): Promise<FormProblem[]> {
  const value = member.value();
  try {
    await member.validate(value, { formData });
    return [];
  } catch (failure) {
    const record = get(failure, 'error') ?? failure;
    const own: FormProblem = {
      type: get(record, 'type'),
      message: get(record, 'message', ''),
      promise: get(failure, 'promise') ?? get(record, 'promise'),
      field: { id: member.getComponentID(), element: member, field: member.getFieldName(), value },
    };
    return get(failure, 'errors', [own]);
  }
}

/** Fields register as they are drawn, so one that was revealed later comes last, wherever it stands. */
function findFirstOnPage(members: FormMember[]): FormMember | undefined {
  return members.reduce((first, member) => {
    const [view, other] = [first.getView?.(), member.getView?.()];
    const comesBefore = view && other && (view.compareDocumentPosition?.(other) ?? 0) & PRECEDING;
    return comesBefore ? member : first;
  });
}

/** Gathers the fields inside it into one record, validates them together and lays them out in columns. */
export const Form = componentFactory(
  'Form',
  ({ Parent }) =>
    class Form extends Parent {
      declare readonly props: FormProps;
      override styleSheet = formStyles;
      private members: FormMember[] = [];

      override provideContext(): ComponentContext {
        return { ...super.provideContext(), parentForm: this };
      }

      override componentMounting(): void {
        super.componentMounting();
        if (!this.props.skipFormRegistration) this.getParentForm()?.registerFormField(this);
      }

      override componentUnmounting(): void {
        this.getParentForm()?.unregisterFormField(this);
        super.componentUnmounting();
      }

      /** Members register as they are made, which is the order of their ids. */
      registerFormField(member: FormMember): void {
        this.members = [...this.members, member];
      }

      unregisterFormField(member: FormMember): void {
        this.members = this.members.filter((other) => other !== member);
      }

      getFieldName(): string | undefined {
        return this.props.field;
      }

      getChildFields(): { uuid: string; field: FormMember; name: string | undefined }[] {
        const owners = this.members.filter((member) => !member.yieldsName?.());
        const taken = new Set(owners.map((member) => member.getFieldName()?.split('.')[0]));
        return this.members.map((field) => {
          const name = field.getFieldName();
          return {
            uuid: field.getComponentID(),
            field,
            name: field.yieldsName?.() && taken.has(name) ? undefined : name,
          };
        });
      }

      /** Stops at the first member for which the visitor answers false. */
      eachField<Result>(visit: (member: FormMember, name: string | undefined) => Result): Result[] {
        const results: Result[] = [];
        for (const member of this.members) {
          const result = visit(member, member.getFieldName());
          if (result === false) break;
          results.push(result);
        }
        return results;
      }

      override getFocusableContext(all?: boolean): FormMember[] | undefined {
        const focusable = all ? this.members.filter((member) => member.canReceiveFocus()) : [];
        return focusable.length > 0 ? focusable : undefined;
      }

      override getFocusableReference({ reverse }: FocusReferenceRequest): FormMember | undefined {
        return this.getFocusableContext(true)?.at(reverse ? -1 : 0);
      }

      override canReceiveFocus(): boolean {
        return !this.props.hidden && this.getFocusableContext(true) !== undefined;
      }

      /** Reads the values by field name, or sets the fields that the given data names. */
      value<Values extends object = FormValues>(data?: unknown): Values;
      value(data?: unknown): FormValues {
        const values: FormValues = {};
        for (const { field, name } of this.getChildFields()) {
          if (!name) continue;
          if (data === undefined) set(values, name, field.value());
          else field.value(valueAt(data, name));
        }
        return values;
      }

      /** The entries of `value` that hold something else than their fields were given. */
      getChangedFields(): string[] {
        const changed = this.getChildFields().filter(({ field, name }) => name && field.hasChanged());
        return filterToUnique(changed.flatMap(({ name }) => name?.split('.')[0] ?? []));
      }

      hasChanged(): boolean {
        return this.getChangedFields().length > 0;
      }

      clear(userInitiated?: boolean): void {
        for (const { field, name } of this.getChildFields()) {
          if (name || field instanceof Form) field.clearValue(userInitiated);
        }
      }

      clearValue(userInitiated?: boolean): void {
        this.clear(userInitiated);
      }

      clearError(): void {
        for (const member of this.members) member.clearError();
      }

      /** Checks every member, and rejects with an error whose `errors` holds one problem: the only one, or a summary. */
      async validate(): Promise<void> {
        const { members } = this;
        const formData = this.value();
        const problems = (await Promise.all(members.map((member) => findProblems(member, formData)))).flat();
        // A name that was typed in full and is chosen only now may have brought further fields.
        if (problems.length === 0) return members === this.members ? undefined : this.validate();
        this.leadTo(problems.flatMap(({ field }) => field?.element ?? []));

        const fixes = problems.flatMap(({ promise }) => promise ?? []);
        const summary: FormProblem = {
          type: 'error',
          message: this.langTerm('there_is_more_than_one_field_that_is_required'),
          promise: fixes.length === problems.length ? Promise.all(fixes) : undefined,
          field: problems[0]?.field,
        };
        throw Object.assign(new Error('Form validation failed'), {
          errors: problems.length > 1 ? [summary] : problems,
        });
      }

      /** Refuses values that are wrong only together, such as two passwords that differ. Fails as `validate` does. */
      refuse(message: string, fields: string[]): never {
        const members = this.members.filter((member) => fields.includes(member.getFieldName() ?? ''));
        const fixes = members.flatMap((member) => member.setError?.(message) ?? []);
        const promise = Promise.race(fixes).then(() => members.forEach((member) => member.clearError()));
        this.leadTo(members);
        throw Object.assign(new Error(message), { errors: [{ type: 'error', message, promise }] });
      }

      /** Shows the first of the fields. A form inside another leaves that to the outer one. */
      private leadTo(members: FormMember[]): void {
        if (this.getParentForm() || members.length === 0) return;
        const first = findFirstOnPage(members);
        first?.focus();
        const view = first?.getView?.();
        if (view) this.getNavigator()?.scrollToView(view);
      }

      private renderCell({ key, child, props, width, endsRow, inLastRow }: FormCell): ReactNode {
        const { fieldSpacing, horizontalFieldSpacing, verticalFieldSpacing, fieldWrapperStyle, disabled } = this.props;
        const geometry = {
          width: `${width}%` as const,
          paddingRight: endsRow ? 0 : (horizontalFieldSpacing ?? fieldSpacing ?? this.styleProp('FIELD_SPACING_X')),
          paddingBottom: inLastRow ? 0 : (verticalFieldSpacing ?? fieldSpacing ?? this.styleProp('FIELD_SPACING_Y')),
        };
        const style = this.style('cell', geometry, fieldWrapperStyle, props.formFieldWrapperStyle);
        return (
          <View key={key} style={[style, width === 0 && this.style('hiddenCell')]}>
            {disabled ? cloneElement(child as ReactElement<FormProps>, { disabled }) : child}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { style, testID } = this.props;
        const grid = this.styleProp('HAS_LARGE_LETTERS') ? {} : this.props;
        return (
          <View style={this.style('container', this.getParentForm() && 'nestedContainer', style)} testID={testID}>
            {layOutCells(this.getChildren(children), grid).map(this.renderCell)}
          </View>
        );
      }
    },
  { mixins: [Focusable] },
);
