import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NotificationExclamationBubble } from '#/ui/toolkit/indicators/notification-exclamation-bubble/notification-exclamation-bubble';
import { NotificationNumberBubble } from '#/ui/toolkit/indicators/notification-number-bubble/notification-number-bubble';
import { Background } from '#/ui/toolkit/layout/background/background';
import { DetailsInfoSection } from '#/ui/toolkit/layout/details-info-section/details-info-section';
import { GenericSection } from '#/ui/toolkit/layout/generic-section/generic-section';
import { type TableCellProps, TableView } from '#/ui/toolkit/layout/table-view/table-view';
import type { Anchor } from '#/ui/toolkit/overlays/paper/paper-props';
import { Tooltip } from '#/ui/toolkit/overlays/tooltip/tooltip';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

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
