import { View } from 'react-native';
import { componentDemoPageFactory } from '#/devtools/demo-pages/component-demo-page';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

export const ColorDemoPage = componentDemoPageFactory('color', (page) =>
  Object.entries(page.getTheme().getThemeProperties())
    .filter(([name]) => name.includes('COLOR'))
    .map(([name, color]) => (
      <View key={name} style={page.style('colorRow', typeof color === 'string' && { backgroundColor: color })}>
        <AdvancedText numberOfLines={1} style={page.style('colorText')}>{`Name: ${name}`}</AdvancedText>
      </View>
    )),
);
