/*
 * Draws one row for each of ICON_NAMES, with the icon, its name and its code from ombrixIconMap.
 */
import { View } from 'react-native';
import { ICON_NAMES, ombrixIconMap } from '#/core/icons/icon-map';
import { componentDemoPageFactory } from '#/devtools/demo-pages/component-demo-page';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

/**
 * The name serves as React key, so ICON_NAMES must hold no duplicates. In a narrow row the name
 * shrinks and the code does not.
 */
export const IconDemoPage = componentDemoPageFactory('icon', (page) => (
  <View style={page.style('iconList')}>
    {ICON_NAMES.map((name) => (
      <View key={name} style={page.style('iconRow')}>
        <Icon icon={name} style={page.style('icon')} containerStyle={page.style('iconBox')} />
        <AdvancedText style={page.style('iconText', 'expand')}>{`Name: ${name}`}</AdvancedText>
        <AdvancedText style={page.style('iconText', { flexShrink: 0 })}>{`Code: ${ombrixIconMap[name]}`}</AdvancedText>
      </View>
    ))}
  </View>
));
