/*
 * Shows the sample fields that the filter lets through, inside one form whose values a button
 * logs. Typing in the filter box goes to page.updateFilter, and the filter read back from the
 * page's state decides which entries renderFields draws.
 */
import { Stack } from '#/devtools/demo-layout';
import { componentDemoPageFactory } from '#/devtools/demo-pages/component-demo-page';
import { Form } from '#/ui/fields/form/form';
import { TextField } from '#/ui/fields/text/text-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { FIELD_ENTRIES } from './field-entries';
import { selectEntries } from './field-filter';

const FILTER_FORMAT = 'Filter format: fieldName1,fieldName2:truthyPropName,fieldName3:!falsyPropName:thruthyPropName';

/** The fields on screen by their keys, for the developer's console. */
const demoFields: Record<string, object | undefined> = {};
Object.assign(globalThis, { demoFields });

/**
 * Unfiltered, "TextField-default" belongs to entry 7 and gets the key "7 TextField-default". Under
 * "text:disabled" it belongs to entry 9, so the key differs and React mounts a new field.
 */
function renderFields(filter: string | undefined) {
  return selectEntries(FIELD_ENTRIES, filter).map(({ entry, demoKey }, position) =>
    entry.render({
      // Under another filter the same key names another entry, which must not inherit this one's value.
      key: `${FIELD_ENTRIES.indexOf(entry)} ${demoKey}`,
      field: demoKey,
      testID: demoKey,
      tabIndex: position + 1,
      // React passes null when a field unmounts, before it attaches new ones, so a reused demoKey
      // ends up with the new field.
      ref: (field) => {
        demoFields[demoKey] = field ?? undefined;
      },
    }),
  );
}

export const FieldDemoPage = componentDemoPageFactory('field', (page) => {
  const filter = page.getState('filter');
  return (
    <Stack>
      <TextField
        field="filter"
        caption="Filter Fields"
        description={FILTER_FORMAT}
        value={filter}
        autoCapitalize="none"
        onChange={page.updateFilter}
      />
      <Button caption="Dump values" onPress={() => console.log('Form data: ', page.getFormData(false))} />
      <Form ref={page.setFormReference}>{page.memoize(renderFields, filter)}</Form>
    </Stack>
  );
});
