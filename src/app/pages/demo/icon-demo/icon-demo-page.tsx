/*
 * Shows the icons of the icon map in a list, with the name and the code of each. Rows follow the
 * order of ICON_NAMES, and the code is looked up in ombrixIconMap by the same name.
 */
import { View } from 'react-native';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { Icon } from '#/app/components/icon/icon';
import { componentDemoPageFactory } from '#/app/pages/demo/component-demo-page';
import { ICON_NAMES, ombrixIconMap } from '#/core/icons/icon-map';

/**
 * The code text has flexShrink 0, so a long name gives way first and the code keeps its width.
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
