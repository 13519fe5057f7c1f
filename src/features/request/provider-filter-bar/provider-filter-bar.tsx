import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { FilterBar, type FilterBarProps } from '#/ui/fields/filter-bar/filter-bar';
import { TextField } from '#/ui/fields/text/text-field';
import { providerFilterBarStyles } from './provider-filter-bar-styles';

export interface ProviderFilterBarProps extends FilterBarProps {
  hideSearch?: boolean;
}

/** The search field above a list of providers. */
export const ProviderFilterBar = componentFactory(
  'ProviderFilterBar',
  ({ Parent }) =>
    class ProviderFilterBar extends Parent {
      declare readonly props: ProviderFilterBarProps;
      static defaultProps = { searchDelay: 500 } satisfies Partial<ProviderFilterBarProps>;
      override styleSheet = providerFilterBarStyles;

      override render(): ReactNode {
        return (
          <View style={this.style('container', this.props.style)} testID={this.props.testID}>
            {!this.props.hideSearch && (
              <View style={this.style('rightContainer')}>
                <TextField
                  field="search"
                  name="off"
                  caption={this.langTerm('search')}
                  icon="search"
                  value={this.getState('search')}
                  autoCorrect={false}
                  wrapperStyle={this.style('searchField')}
                  iconStyle={this.style('searchIcon')}
                  onChange={this.onFieldValueChange}
                  onSubmitEditing={this.onSearchSubmit}
                />
              </View>
            )}
          </View>
        );
      }
    },
  FilterBar,
);
