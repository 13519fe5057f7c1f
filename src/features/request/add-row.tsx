import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { IconButton, type IconButtonProps } from '#/ui/toolkit/buttons/icon-button/icon-button';

const addRowStyles = ombrixStyleFactory((theme) => ({
  container: { borderBottomWidth: 1, borderBottomColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  button: { flexDirection: 'row', justifyContent: 'flex-start', padding: theme.DEFAULT_PADDING },
  // As wide as the avatars above it.
  icon: { width: theme.DEFAULT_AVATAR_SIZE_SMALL },
  caption: {
    flexShrink: 1,
    marginTop: 0,
    marginLeft: theme.DEFAULT_PADDING / 2,
    fontSize: theme.FONT_SIZE_SMALL,
    textAlign: 'left',
  },
}));

interface AddRowProps extends BaseProps, Pick<IconButtonProps, 'eventID' | 'caption' | 'onPress'> {}

/** The last row of a list of people, which leads to adding one more. */
export const AddRow = componentFactory(
  'AddRow',
  ({ Parent }) =>
    class AddRow extends Parent {
      declare readonly props: AddRowProps;
      override styleSheet = addRowStyles;

      override render(): ReactNode {
        const { eventID, caption, onPress } = this.props;
        return (
          <View style={this.style('container')}>
            <IconButton
              eventID={eventID}
              testID={eventID}
              icon="plus"
              size={this.styleProp('ICON_SIZE_SMALL')}
              caption={caption}
              style={this.style('button')}
              iconContainerStyle={this.style('icon')}
              captionStyle={this.style('caption')}
              onPress={onPress}
            />
          </View>
        );
      }
    },
);
