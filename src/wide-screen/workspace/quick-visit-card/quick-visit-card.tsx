import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { UserRecord } from '#/core/records/user';
import { toReachableURL } from '#/phone/network/local-origin';
import { Icon, type IconProps } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { quickVisitCardStyles } from './quick-visit-card-styles';

export interface QuickVisitCardProps extends BaseProps {
  provider: Pick<UserRecord, 'full_name' | 'thumb_url'>;
  /** The compact form. */
  noPadding?: boolean;
  date?: string;
  iconName?: IconProps['icon'];
}

/** A quick visit with a provider, as a row. */
export const QuickVisitCard = componentFactory(
  'QuickVisitCard',
  ({ Parent }) =>
    class QuickVisitCard extends Parent {
      declare readonly props: QuickVisitCardProps;
      static defaultProps = { provider: { full_name: 'The name' } } satisfies Partial<QuickVisitCardProps>;
      override styleSheet = quickVisitCardStyles;

      override render(): ReactNode {
        const { provider, noPadding, date, iconName } = this.props;
        return (
          <View style={this.style('row', noPadding && 'compactRow', this.props.style)}>
            <View style={this.style('thumbColumn', noPadding && 'compactThumbColumn')}>
              <Image
                source={{ uri: toReachableURL(provider.thumb_url || this.styleProp('DEFAULT_THUMB')) }}
                style={this.style('thumb')}
              />
            </View>
            <View style={this.style('texts')}>
              <AdvancedText numberOfLines={1} style={this.style('name')}>
                {provider.full_name}
              </AdvancedText>
              <AdvancedText style={this.style('detail')}>Quick Visit</AdvancedText>
              {date && <AdvancedText style={this.style('detail')}>{date}</AdvancedText>}
            </View>
            {iconName && (
              <View style={this.style('iconColumn')}>
                <Icon icon={iconName} style={this.style('icon')} />
              </View>
            )}
          </View>
        );
      }
    },
);
