import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import { getComponentTestID } from '#/core/utils/test-id';
import { toNumber } from '#/core/utils/values';
import { Field } from '#/ui/fields/field/field';
import type { FieldProps } from '#/ui/fields/field/field-props';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { ratingFieldStyles } from './rating-styles';

/** `style` is for each star, `inputWrapperStyle` for the row. The caption is only read out. */
export interface RatingFieldProps extends FieldProps<number> {
  maxRate: number;
  /** Of a star. */
  size: number;
}

/** A row of stars that holds a whole number from 1 to `maxRate`. */
export const RatingField = componentFactory(
  'RatingField',
  ({ Parent }) =>
    class RatingField extends Parent {
      declare readonly props: RatingFieldProps;
      static defaultProps = { maxRate: 5, size: 30 } satisfies Partial<RatingFieldProps>;
      override styleSheet = ratingFieldStyles;

      override canReceiveFocus(): boolean {
        return false;
      }

      private getStarColor(): string {
        if (this.props.viewOnly) return this.styleProp('FAVORITE_STAR_COLOR');
        return this.styleProp(this.isComponentFlag('error') ? 'ERROR_COLOR' : 'ALT2_COLOR');
      }

      private renderStar(rate: number): ReactNode {
        const { maxRate, size, style, viewOnly } = this.props;
        const value = toNumber(this.value());
        return (
          <IconButton
            key={rate}
            role="radio"
            aria-label={`${rate}/${maxRate}`}
            aria-checked={rate === value}
            eventID="rating"
            icon={rate <= value ? 'star-full' : 'star-empty'}
            size={size}
            style={style}
            activeColor={this.getStarColor()}
            inactiveColor={this.getStarColor()}
            disabled={viewOnly || this.isFlagDisabled()}
            onPress={({ event }) => this.value(rate, { userInitiated: true, event })}
          />
        );
      }

      override render(): ReactNode {
        const { maxRate } = this.props;
        const style = this.getInputWrapperStyles(this.style('stars'));
        return super.render(
          <View
            role="radiogroup"
            aria-label={this.getCaptionText()}
            testID={getComponentTestID('input', this.props)}
            style={style}
          >
            {Array.from({ length: maxRate }, (_, index) => this.renderStar(index + 1))}
          </View>,
        );
      }
    },
  Field,
);
