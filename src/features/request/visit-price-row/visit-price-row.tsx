import type { ReactNode } from 'react';
import type { Role } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { VisitPricing, VisitRecord } from '#/core/records/visit';
import { isFilled } from '#/core/utils/records';
import { capitalize } from '#/core/utils/text';
import { formatMoney } from '#/core/validation/formatters';
import { ExpandableRow, type ExpandableRowProps } from '#/ui/toolkit/lists/expandable-row/expandable-row';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { visitPriceRowStyles } from './visit-price-row-styles';

export interface VisitPriceRowProps extends ExpandableRowProps {
  visit: VisitRecord;
}

/** What the patient will pay. A price that the insurer has calculated opens to its parts. */
export const VisitPriceRow = componentFactory(
  'VisitPriceRow',
  ({ Parent }) =>
    class VisitPriceRow extends Parent {
      declare readonly props: VisitPriceRowProps;
      static defaultProps = { expanded: true } satisfies Partial<VisitPriceRowProps>;
      override styleSheet = visitPriceRowStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          pricing: selectors.getVisitPricing(state, this.props.visit),
          priceFlow: selectors.getVisitPriceFlow(state, this.props.visit),
        };
      }

      override isExpandable(): boolean {
        return this.getState('priceFlow') === 'supported';
      }

      /** It holds no buttons, and stands in no tree. */
      override getRowRole(): Role {
        return this.isExpandable() ? 'button' : 'group';
      }

      private renderAmount(label: string, amount: unknown): ReactNode {
        return (
          <AdvancedText style={this.style('line')}>
            <AdvancedText style={this.style('label')}>{`${capitalize(label)}: `}</AdvancedText>
            {isFilled(amount) ? formatMoney(amount) : this.langTerm('not_found')}
          </AdvancedText>
        );
      }

      renderDetailPrice({ total, invoice, deductible, out_of_pocket }: VisitPricing): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('header')}>{this.langTerm('cost_of_visit')}</AdvancedText>
            {this.renderAmount(this.langTerm('patient_responsibility'), total ?? 0)}
            {this.renderAmount(this.langTerm('calculated_copay'), invoice?.copay)}
            {this.renderAmount(this.langTerm('calculated_coinsurance'), invoice?.coinsurance)}
            {this.renderAmount(this.langTerm('fixed_price'), invoice?.fixed_price)}
            <AdvancedText style={this.style('header')}>{this.langTerm('insurance_details')}</AdvancedText>
            {this.renderAmount(this.langTerm('deductible_remaining'), deductible?.remaining)}
            {this.renderAmount(this.langTerm('out_of_pocket_remaining'), out_of_pocket?.remaining)}
            {this.renderAmount(this.langTerm('out_of_pocket_price'), invoice?.out_of_pocket)}
          </>
        );
      }

      override render(): ReactNode {
        const pricing = this.getState('pricing');
        return super.render(
          <>
            {/* An unknown price must not read as a free visit. */}
            <AdvancedText style={this.style('total')}>
              {pricing?.priceFormatted ?? this.langTerm('not_found')}
            </AdvancedText>
            {pricing && this.isExpandable() && this.isComponentFlag('expanded') && this.renderDetailPrice(pricing)}
          </>,
        );
      }
    },
  ExpandableRow,
);
