import { componentFactory } from '#/component/component-factory';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { generateFormatter, type TemplatePart } from '#/devtools/template-formatter';
import { TextField } from '#/ui/fields/text/text-field';

const twoDigits: TemplatePart = {
  validator: (text) => /^\d{2}$/.test(text),
  autoNext: true,
  onNext: (text) => text.trim() !== '' && text.padStart(2, '0'),
};

const formatDate = generateFormatter('{month}/{day}/{year}', {
  month: twoDigits,
  day: twoDigits,
  year: { validator: (text) => /^\d{4}$/.test(text), autoNext: true },
});

const CustomTextField = componentFactory(
  'CustomTextField',
  ({ Parent }) =>
    class CustomTextField extends Parent {
      override formatValue(value: unknown): unknown {
        return typeof value === 'string' ? formatDate(value) : value;
      }
    },
  TextField,
);

export const renderFieldFormattersDemo: DemoRenderer = () => <CustomTextField field="test" caption="Test Field" />;
