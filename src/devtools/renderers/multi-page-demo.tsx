import type { DemoRenderer } from '#/devtools/demo-renderer';
import { BasePage } from '#/ui/frame/base-pages/base-page';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { MultiPageContainer } from '#/ui/toolkit/layout/multi-page-container/multi-page-container';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

export const renderMultiPageDemo: DemoRenderer = (page) => (
  <MultiPageContainer columns={2} style={page.style('onWhite')}>
    {['First', 'Second', 'Third', 'Fourth'].map((name) => (
      <BasePage key={name}>
        <ContainerView layoutContext="main">
          <AdvancedText style={page.style('defaultPadding')}>{`${name} page, shown without its buttons`}</AdvancedText>
          <NavigationButtons>
            <Button caption="Continue" />
          </NavigationButtons>
        </ContainerView>
      </BasePage>
    ))}
  </MultiPageContainer>
);
