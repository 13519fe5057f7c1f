import type { ReactNode } from 'react';
import { type AccessibilityProps, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { VisitTypeRecord } from '#/core/records/visit-type';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { PressRecord } from '#/ui/toolkit/buttons/touchable/touchable';
import { ExpandableRow, type ExpandableRowProps } from '#/ui/toolkit/lists/expandable-row/expandable-row';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { visitTypeRowStyles } from './visit-type-row-styles';

const USUAL_MINUTES = 15;

export interface VisitTypeSelection extends PressRecord {
  visitType: VisitTypeRecord;
}

export interface VisitTypeRowProps extends ExpandableRowProps {
  visitType: VisitTypeRecord;
  /** The "Select" button shows a spinner until its promise has settled. */
  onSelect?: (selection: VisitTypeSelection) => unknown;
}

/** A kind of visit to choose. It opens to its description and duration. */
export const VisitTypeRow = componentFactory(
  'VisitTypeRow',
  ({ Parent }) =>
    class VisitTypeRow extends Parent {
      declare readonly props: VisitTypeRowProps;
      override styleSheet = visitTypeRowStyles;

      override resolveProps(props: this['props']): this['props'] {
        return { ...super.resolveProps(props), expandedIcon: 'arrow-down', collapsedIcon: 'arrow-right' };
      }

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const { id } = this.props.visitType;
        return {
          ...super.resolveState(args),
          estimatedDuration: selectors.getPreferenceValue(
            state,
            'visit_estimated_duration',
            USUAL_MINUTES,
            undefined,
            undefined,
            undefined,
            id,
          ),
        };
      }

      /** Read as one element, the closed row would hide its button from a screen reader. */
      override getRowAccessibility(): AccessibilityProps {
        return { ...super.getRowAccessibility(), accessible: !this.isExpandable() };
      }

      selectVisitType({ event }: PressRecord): unknown {
        return this.props.onSelect?.({ event, visitType: this.props.visitType });
      }

      renderControl(): ReactNode {
        const { visitType, index } = this.props;
        if (!this.isExpandable()) {
          return (
            <Icon icon="chevron-right" containerStyle={this.style('chevronContainer')} style={this.style('chevron')} />
          );
        }
        if (!visitType.has_available_providers) return null;
        return (
          <Button
            eventID="selectVisitType"
            testID={`selectVisitTypeRow${index ?? ''}`}
            caption={this.langTerm('select')}
            aria-label={this.nameAction(this.langTerm('select'), visitType.name)}
            style={this.style('selectButton')}
            onPress={this.selectVisitType}
          />
        );
      }

      private renderDetail(header: string, text: string): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('detailHeader')}>{header}</AdvancedText>
            <AdvancedText style={this.style('detailText')}>{text}</AdvancedText>
          </>
        );
      }

      renderDetails(): ReactNode {
        const { description } = this.props.visitType;
        const minutes = this.getState('estimatedDuration');
        if (!description || !this.isComponentFlag('expanded')) return null;
        return (
          <View style={this.style('details')}>
            {this.renderDetail(this.langTerm('description'), description)}
            {minutes
              ? this.renderDetail(this.langTerm('duration'), this.langTerm('duration_minutes', { minutes }))
              : null}
          </View>
        );
      }

      override render(): ReactNode {
        const { name, has_available_providers: isAvailable } = this.props.visitType;
        return super.render(
          <>
            <View style={this.style('summary')}>
              <View style={this.style('titles')}>
                <AdvancedText
                  numberOfLines={this.isComponentFlag('expanded') ? undefined : this.styleProp('DETAIL_LINES')}
                  style={this.style('name')}
                >
                  {name}
                </AdvancedText>
                <AdvancedText style={this.style(isAvailable ? 'available' : 'unavailable')}>
                  {this.langTerm(isAvailable ? 'providers_available' : 'no_providers_available')}
                </AdvancedText>
              </View>
              {this.renderControl()}
            </View>
            {this.renderDetails()}
          </>,
        );
      }
    },
  ExpandableRow,
);
