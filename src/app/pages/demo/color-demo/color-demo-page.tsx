/*
 * Lists the theme's properties whose name contains COLOR, a row for each, painted in the colour it
 * names.
 */
import { View } from 'react-native';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { componentDemoPageFactory } from '#/app/pages/demo/component-demo-page';

/**
 * A value that isn't a string adds no background, so its row still shows the name.
 */
export const ColorDemoPage = componentDemoPageFactory('color', (page) =>
  Object.entries(page.getTheme().getThemeProperties())
    .filter(([name]) => name.includes('COLOR'))
    .map(([name, color]) => (
      <View key={name} style={page.style('colorRow', typeof color === 'string' && { backgroundColor: color })}>
        <AdvancedText numberOfLines={1} style={page.style('colorText')}>{`Name: ${name}`}</AdvancedText>
      </View>
    )),
);
