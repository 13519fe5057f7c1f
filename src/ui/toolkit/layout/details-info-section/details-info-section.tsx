import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ComponentProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { detailsInfoSectionStyles } from './details-info-section-styles';

export interface DetailsInfoSectionProps extends ComponentProps {
  caption?: string | null;
  captionStyle?: StyleValue;
  contentStyle?: StyleValue;
  /** Adds an edit button, which takes the section's `testID`. */
  onEdit?: ((press: PressRecord) => unknown) | null;
  /** The name of its presses in analytics. */
  eventID?: string;
}

/** One captioned section of a summary. */
export const DetailsInfoSection = componentFactory(
  'DetailsInfoSection',
  ({ Parent }) =>
    class DetailsInfoSection extends Parent {
      declare readonly props: DetailsInfoSectionProps;
      override styleSheet = detailsInfoSectionStyles;

      override render(children?: ReactNode): ReactNode {
        const { caption, captionStyle, contentStyle, style, onEdit, eventID = 'edit', testID } = this.props;
        return (
          <View style={this.style('section', style)}>
            <View style={this.style('sectionContainer')}>
              {caption ? (
                <AdvancedText role="heading" style={this.style('sectionHeader', captionStyle)}>
                  {caption}
                </AdvancedText>
              ) : null}
              <View style={this.style('sectionContent', contentStyle)}>{this.getChildren(children)}</View>
            </View>
            {onEdit && (
              <View style={this.style('sectionEditIconContainer')}>
                <IconButton
                  eventID={eventID}
                  icon="edit"
                  testID={testID}
                  aria-label={[this.langTerm('edit'), caption].filter(Boolean).join(': ')}
                  size={this.styleProp('ICON_SIZE_SMALL')}
                  iconStyle={this.style('sectionEditIcon')}
                  onPress={onEdit}
                />
              </View>
            )}
          </View>
        );
      }
    },
);
