import type { ReactNode } from 'react';
import { type AccessibilityProps, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { PracticeRecord } from '#/core/records/practice';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { GenericRow, type GenericRowProps } from '#/ui/toolkit/lists/generic-row/generic-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { practiceRowStyles } from './practice-row-styles';

export interface PracticeChoice extends PressRecord {
  practice: PracticeRecord;
}

export interface PracticeRowProps extends GenericRowProps {
  practice: PracticeRecord;
  onSelectPractice?: (choice: PracticeChoice) => unknown;
  /** "Select" unless given. */
  buttonCaption?: string;
}

/** A practice with its address and a button that chooses it. */
export const PracticeRow = componentFactory(
  'PracticeRow',
  ({ Parent }) =>
    class PracticeRow extends Parent {
      declare readonly props: PracticeRowProps;
      static defaultProps = { activeOpacity: 1 } satisfies Partial<PracticeRowProps>;
      override styleSheet = practiceRowStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const practice = selectors.getPractice(state, this.props.practice);
        return { ...super.resolveState(args), practice, address: selectors.getModelAddress(state, practice) };
      }

      /** A press beside the button ends here, or it would close the specialty around the row. */
      override ignoresPresses(): boolean {
        return false;
      }

      /** Every row's button has the same caption, so the group tells whose it is. */
      override getRowAccessibility(): AccessibilityProps {
        return { ...super.getRowAccessibility(), 'aria-label': this.getState('practice')?.name };
      }

      onSelectPractice({ event }: PressRecord): unknown {
        const { disabled, practice } = this.props;
        return disabled ? undefined : this.callProvidedCallback('onSelectPractice', { event, practice });
      }

      private renderLine(style: 'name' | 'address', parts: (string | null | undefined)[], joiner = ' '): ReactNode {
        return (
          <AdvancedText numberOfLines={1} style={this.style(style, this.props.disabled && 'faded')}>
            {parts.filter(Boolean).join(joiner)}
          </AdvancedText>
        );
      }

      override render(): ReactNode {
        const { disabled, index, buttonCaption } = this.props;
        const { practice, address } = this.getState();
        return super.render(
          <>
            <View style={this.style('texts')}>
              {this.renderLine('name', [practice?.name])}
              {this.renderLine('address', [address?.line1, address?.line2])}
              {this.renderLine('address', [address?.city, address?.state, address?.zip], ', ')}
            </View>
            <Button
              style={this.style('button')}
              caption={buttonCaption || this.langTerm('select')}
              aria-label={this.nameAction(buttonCaption || this.langTerm('select'), practice?.name)}
              eventID="selectPractice"
              testID={`selectPractice${index ?? practice?.name ?? ''}`}
              theme={disabled ? 'white' : 'default'}
              disabled={disabled}
              onPress={this.onSelectPractice}
            />
          </>,
        );
      }
    },
  GenericRow,
);
