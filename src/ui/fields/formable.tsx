import type { ReactNode } from 'react';
import { View } from 'react-native';
import { mixinFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { FormHandle, FormValues } from '#/component/forms';
import { ALL_FIELDS } from '#/core/domain/questions';
import type { PropsOf } from '#/framework/component/types';
import type { StyleValue } from '#/framework/theme/style';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { DynamicFieldList } from './dynamic-field-list/dynamic-field-list';
import type { FieldDefinitions } from './typed-field-definition';

/** What flows through the drawing steps. A host may add entries of its own. */
export interface FormableOptions {
  fields?: FieldDefinitions;
  fieldMask?: number;
  columns?: number;
  /** Shows a spinner in place of the form. */
  waiting?: boolean;
  formProps?: Partial<PropsOf<typeof DynamicFieldList>>;
  loadingSpinnerProps?: PropsOf<typeof LoadingSpinner>;
  loadingSpinnerContainerStyle?: StyleValue;
  children?: ReactNode;
}

/** Each callback draws its piece in place of the host. */
export interface FormableProps {
  columns?: number;
  loadingSpinnerContainerStyle?: StyleValue;
  renderFormableHeader?(options: FormableOptions): ReactNode;
  renderFormableFooter?(options: FormableOptions): ReactNode;
  renderFormableForm?(options: FormableOptions): ReactNode;
  renderFormableLoadingSpinner?(options: FormableOptions): ReactNode;
}

/** Draws a component's field definitions as a form between a header and a footer: call `_formableRender`. */
export const Formable = mixinFactory(
  'Formable',
  ({ Parent }) =>
    class Formable extends Parent {
      declare readonly props: BaseProps & FormableProps;

      /** A host with `FieldsHelper` answers `this._getFields()`. */
      formableGetFormFields(): FieldDefinitions {
        return [];
      }

      formableGetColumnCount(): number | undefined {
        return this.props.columns;
      }

      formableGetFormFieldMask(): number {
        return ALL_FIELDS;
      }

      /** What has been entered; nothing while the form is not shown. */
      value<Values extends object = FormValues>(): Values | undefined {
        return this.getReference<FormHandle>('form') && this.getFormData<Values>(false);
      }

      formableRenderHeader(_options: FormableOptions): ReactNode {
        return null;
      }

      formableRenderFooter(_options: FormableOptions): ReactNode {
        return null;
      }

      formableRenderLoadingSpinner(options: FormableOptions): ReactNode {
        const hostStyle = this.generateStyleNames(null, 'formableWaitingSpinnerContainer');
        return (
          <View
            style={this.style(hostStyle, this.props.loadingSpinnerContainerStyle, options.loadingSpinnerContainerStyle)}
          >
            <LoadingSpinner size="large" {...options.loadingSpinnerProps} />
          </View>
        );
      }

      formableRenderForm(options: FormableOptions): ReactNode {
        const { waiting, fields = [], fieldMask, columns, formProps } = options;
        if (waiting) return this._formableRenderLoadingSpinner(options);
        return (
          <DynamicFieldList
            formRef={this.setFormReference}
            fields={fields}
            mask={fieldMask}
            columns={columns}
            {...formProps}
          />
        );
      }

      formableRender(options: FormableOptions): ReactNode {
        return (
          <>
            {this._formableRenderHeader(options)}
            {this._formableRenderForm(options)}
            {this._formableRenderFooter(options)}
          </>
        );
      }

      _formableRenderHeader(options: FormableOptions = {}): ReactNode {
        return (this.props.renderFormableHeader ?? this.formableRenderHeader).call(this, options);
      }

      _formableRenderFooter(options: FormableOptions = {}): ReactNode {
        return (this.props.renderFormableFooter ?? this.formableRenderFooter).call(this, options);
      }

      _formableRenderLoadingSpinner(options: FormableOptions = {}): ReactNode {
        return (this.props.renderFormableLoadingSpinner ?? this.formableRenderLoadingSpinner).call(this, options);
      }

      _formableRenderForm(options: FormableOptions = {}): ReactNode {
        return (this.props.renderFormableForm ?? this.formableRenderForm).call(this, {
          fields: this.formableGetFormFields(),
          fieldMask: this.formableGetFormFieldMask(),
          columns: this.formableGetColumnCount(),
          ...options,
        });
      }

      _formableRender(options: FormableOptions = {}): ReactNode {
        return this.formableRender(options);
      }
    },
);
