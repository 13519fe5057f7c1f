import type { ReactNode } from 'react';
import { View } from 'react-native';
import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { Background } from '#/app/components/background/background';
import { Button } from '#/app/components/button/button';
import { DetailsInfoSection } from '#/app/components/details-info-section/details-info-section';
import { GenericSection } from '#/app/components/generic-section/generic-section';
import { NotificationExclamationBubble } from '#/app/components/notification-exclamation-bubble/notification-exclamation-bubble';
import { NotificationNumberBubble } from '#/app/components/notification-number-bubble/notification-number-bubble';
import type { Anchor } from '#/app/components/paper/paper-props';
import { type TableCellProps, TableView } from '#/app/components/table-view/table-view';
import { Tooltip } from '#/app/components/tooltip/tooltip';
import { componentFactory } from '#/core/component/component-factory';
import type { ResolveArgs } from '#/core/component/store-binding';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';

export const renderSectionsDemo: DemoRenderer = (page) => (
  <Stack>
    <GenericSection caption="Bubbles" altCaption="4 kinds">
      <View style={page.style('defaultPadding', { flexDirection: 'row', alignItems: 'center', gap: 12 })}>
        <NotificationNumberBubble count={3} />
        <NotificationNumberBubble count={12} />
        <NotificationNumberBubble count={120} maxDigits={2} />
        <NotificationExclamationBubble />
      </View>
    </GenericSection>
    <GenericSection caption="Waiting" waiting />
    <DetailsInfoSection caption="Pharmacy" onEdit={() => {}}>
      <AdvancedText>Corner Drugs, 12 Main Street</AdvancedText>
    </DetailsInfoSection>
    <View style={page.style('center', { height: page.styleProp('DEFAULT_BG_GRADIENT_HEIGHT') })}>
      <Background imageStyle={{ backgroundColor: page.styleProp('MAIN_COLOR') }} />
      <AdvancedText>On a background</AdvancedText>
    </View>
  </Stack>
);

const Cell = ({ colSpan }: TableCellProps) => <Button theme="white" caption={`Span ${colSpan}`} />;

export const renderTableViewDemo: DemoRenderer = () => (
  <TableView forceMobileColumns columns={3} fieldSpacing={8}>
    {[1, 2, 1, 1].map((colSpan, position) => (
      <Cell key={position} colSpan={colSpan} />
    ))}
  </TableView>
);

const TooltipButton = componentFactory(
  'TooltipButton',
  ({ Parent }) =>
    class TooltipButton extends Parent {
      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ isShown: false }) };
      }

      override render(): ReactNode {
        const isShown = this.getState('isShown');
        return (
          <View>
            <Button
              ref={this.captureReference('button')}
              caption={isShown ? 'Hide Tooltip' : 'Show Tooltip'}
              onPress={() => this.setState({ isShown: !isShown })}
            />
            {isShown && <Tooltip anchor={this.getReference<Anchor>('button')} caption={'A hint\nin two lines'} />}
          </View>
        );
      }
    },
);

export const renderTooltipDemo: DemoRenderer = () => <TooltipButton />;
