/*
 * Shows one demo from DEMO_REGISTRY at a time: choosing a name updates the page's state, and the
 * next render looks up and calls its renderer.
 */
import { View } from 'react-native';
import { componentDemoPageFactory } from '#/devtools/demo-pages/component-demo-page';
import { DEMO_REGISTRY } from '#/devtools/demo-registry';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';

const OPTIONS = [...DEMO_REGISTRY.keys()].sort();

/**
 * The chosen name is also the key of the demo area, so another choice remounts it. Until one is
 * made, the lookup finds nothing and the area stays empty.
 */
export const MiscDemoPage = componentDemoPageFactory('misc', (page) => {
  const { selectedComponent = '', options } = page.getState();
  return (
    <>
      <View style={page.style('borderBottomContainer')}>
        <SelectBoxField
          field="component"
          caption="Component to Demo"
          value={selectedComponent || null}
          options={OPTIONS}
          onChange={(name) => page.updateSelectedComponent(String(name))}
        />
      </View>
      <View key={selectedComponent} testID="demoArea" style={page.style('demoPageContainer')}>
        {DEMO_REGISTRY.get(selectedComponent)?.(page, options)}
      </View>
    </>
  );
});
