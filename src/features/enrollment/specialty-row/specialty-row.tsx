import { Fragment, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { PracticeRecord } from '#/core/records/practice';
import { type PracticeChoice, PracticeRow } from '#/features/enrollment/practice-row/practice-row';
import type { PracticeTagGroup } from '#/store/selectors/practice-tags';
import { renderSeparatorFactory } from '#/ui/toolkit/layout/separator/separator';
import { ExpandableRow, type ExpandableRowProps } from '#/ui/toolkit/lists/expandable-row/expandable-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { specialtyRowStyles } from './specialty-row-styles';

export interface SpecialtyRowProps extends ExpandableRowProps {
  specialty: PracticeTagGroup;
  onSelectPractice?: (choice: PracticeChoice) => unknown;
}

/** A specialty with the number of its practices, which it lists while it is open. */
export const SpecialtyRow = componentFactory(
  'SpecialtyRow',
  ({ Parent }) =>
    class SpecialtyRow extends Parent {
      declare readonly props: SpecialtyRowProps;
      override styleSheet = specialtyRowStyles;

      override resolveProps(props: this['props']): this['props'] {
        return super.resolveProps({ ...props, collapsedIcon: 'arrow-right', expandedIcon: 'arrow-down' });
      }

      onSelectPractice(choice: PracticeChoice): unknown {
        return this.callProvidedCallback('onSelectPractice', choice);
      }

      renderPractices(practices: readonly PracticeRecord[]): ReactNode {
        const renderSeparator = renderSeparatorFactory(this.style('separator'));
        return practices.map((practice) => {
          const isAdded = this.getStore(({ state, selectors }) =>
            selectors.getPracticeTermsAccepted(state, practice.id),
          );
          return (
            <Fragment key={`practice-key-${practice.id}`}>
              <PracticeRow
                practice={practice}
                disabled={isAdded}
                buttonCaption={this.langTerm(isAdded ? 'added' : 'select')}
                onSelectPractice={this.onSelectPractice}
              />
              {renderSeparator()}
            </Fragment>
          );
        });
      }

      override render(): ReactNode {
        const { label, practices } = this.props.specialty;
        return super.render(
          <>
            <View style={this.style('header')}>
              <AdvancedText numberOfLines={1} style={this.style('label')}>
                {label}
              </AdvancedText>
              <View style={this.style('badge')}>
                <AdvancedText style={this.style('badgeText')}>{practices.length}</AdvancedText>
              </View>
            </View>
            {this.isComponentFlag('expanded') && this.renderPractices(practices)}
          </>,
        );
      }
    },
  ExpandableRow,
);
