import { mixinFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { cloneDeep, extendDeep, get, isRecord } from '#/core/utils/records';
import { toNumber } from '#/core/utils/values';
import type { FieldDefinitionChanges, FieldDefinitions, TypedFieldDefinition } from './typed-field-definition';

/** Taken from methods, so that a caller may name the type of the host's memo arguments, which precede the host. */
interface Adjusters {
  fields(definitions: FieldDefinitions, ...context: unknown[]): FieldDefinitions | undefined;
  fieldProps(definition: TypedFieldDefinition, ...context: unknown[]): unknown;
}

export interface FieldsHelperProps {
  /** By field name; 0 leaves the field out. */
  colSpans?: Readonly<Record<string, number | undefined>>;
  /** Replaces the host's definitions. */
  fields?: FieldDefinitions | Adjusters['fields'];
  /** Changes by field name, or a function that changes each definition in place. */
  fieldProps?: Readonly<Record<string, FieldDefinitionChanges | undefined>> | Adjusters['fieldProps'];
}

export type FieldsBuilder = (...memoArguments: unknown[]) => TypedFieldDefinition[];

/** Turns a component's own field definitions into the list to show, as its user's properties adjust them. */
export const FieldsHelper = mixinFactory(
  'FieldsHelper',
  ({ Parent }) =>
    class FieldsHelper extends Parent {
      declare readonly props: BaseProps & FieldsHelperProps;

      /** The host's own definitions. */
      getFields(..._memoArguments: unknown[]): FieldDefinitions {
        return [];
      }

      getColSpan(name: string | undefined, defaultSpan?: number): number | undefined {
        return toNumber(name === undefined ? undefined : this.props.colSpans?.[name], defaultSpan);
      }

      /** A host whose fields follow its state overrides this, and hands the builder the values that it remembers by. */
      _fieldsHelperMemoizeFields(build: FieldsBuilder): TypedFieldDefinition[] {
        const { fields, fieldProps, colSpans } = this.props;
        const inputs: unknown[] = [fields, fieldProps, colSpans, this.getCurrentLocale()];
        return this.memoizeWithCacheID('_fieldsHelperGetFields', (..._inputs) => build(), inputs);
      }

      _fieldsHelperFieldPropsMutator(
        definition: TypedFieldDefinition,
        ...memoArguments: unknown[]
      ): TypedFieldDefinition {
        const { fieldProps } = this.props;
        if (typeof fieldProps === 'function') {
          fieldProps.call(this, definition, ...memoArguments, this);
          return definition;
        }
        const changes = definition.name && fieldProps?.[definition.name];
        return isRecord(changes) ? extendDeep(definition, changes) : definition;
      }

      _getFields(): TypedFieldDefinition[] {
        return this._fieldsHelperMemoizeFields((...memoArguments) => {
          const { fields } = this.props;
          const own = this.getFields(...memoArguments);
          const chosen =
            typeof fields === 'function' ? fields.call(this, own, ...memoArguments, this) : (fields ?? own);

          return (chosen ?? []).flatMap((definition) => {
            if (!definition) return [];
            const copy = cloneDeep(definition);
            const colSpan = this.getColSpan(copy.name, copy.columns ?? get<number>(copy, 'props.colSpan'));
            if (colSpan !== undefined) copy.props = Object.assign(copy.props ?? {}, { colSpan });
            this._fieldsHelperFieldPropsMutator(copy, ...memoArguments);
            const isHidden =
              get(copy, 'props.colSpan') === 0 || copy.shouldShow?.call(this, copy, ...memoArguments, this) === false;
            return isHidden ? [] : [copy];
          });
        });
      }
    },
);
