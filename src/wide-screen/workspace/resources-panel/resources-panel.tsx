import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { settings } from '#/core/config/settings';
import type { TextTermKey } from '#/locales/terms';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { resourcesPanelStyles } from './resources-panel-styles';

interface Resource {
  icon: IconProps['icon'];
  title: TextTermKey;
  description: TextTermKey;
  button: TextTermKey;
  url: string;
}

const RESOURCES: readonly Resource[] = [
  {
    icon: 'shipping-box',
    title: 'patient_materials',
    description: 'we_provide_you_with_content',
    button: 'view_materials',
    url: settings.patientMaterialsURL,
  },
  {
    icon: 'refer-friend',
    title: 'refer_friend',
    description: 'want_to_share_benefits',
    button: 'learn_more',
    url: settings.referralURL,
  },
];

/** What the service offers its providers: material for their patients, and a reward for winning a colleague. */
export const ResourcesPanel = componentFactory(
  'ResourcesPanel',
  ({ Parent }) =>
    class ResourcesPanel extends Parent {
      override styleSheet = resourcesPanelStyles;

      openResource(url: string): Promise<void> {
        return this.openURL(url);
      }

      renderResource({ icon, title, description, button, url }: Resource): ReactNode {
        return (
          <View key={title} style={this.style('resource')}>
            <View style={this.style('offer')}>
              <Icon icon={icon} style={this.style('icon')} />
              <AdvancedText style={this.style('title')}>{this.langTerm(title)}</AdvancedText>
              <Button caption={this.langTerm(button)} onPress={() => this.openResource(url)} />
            </View>
            <AdvancedText style={this.style('description')}>{this.langTerm(description)}</AdvancedText>
          </View>
        );
      }

      override render(): ReactNode {
        return <View style={this.style('container', this.props.style)}>{RESOURCES.map(this.renderResource)}</View>;
      }
    },
  PanelBase,
);
