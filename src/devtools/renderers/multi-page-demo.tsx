import { AdvancedText } from '#/app/components/advanced-text/advanced-text';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { MultiPageContainer } from '#/app/components/multi-page-container/multi-page-container';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { BasePage } from '#/app/pages/base/base-page';
import type { DemoRenderer } from '#/devtools/demo-renderer';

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
