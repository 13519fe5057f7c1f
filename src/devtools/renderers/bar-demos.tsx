import { View } from 'react-native';
import { iconAndCaptionControls, renderControls, Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_BUTTON_BAR_BUTTONS, TEST_PAGER_TABS } from '#/devtools/fixtures/test-bars';
import { TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import { UserCard } from '#/ui/people/user-card/user-card';
import { ButtonBar } from '#/ui/toolkit/buttons/button-bar/button-bar';
import { Pager } from '#/ui/toolkit/layout/pager/pager';
import { PagerBar } from '#/ui/toolkit/layout/pager-bar/pager-bar';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

const PLACEMENTS = ['north', 'east', 'south', 'west'] as const;

export const renderPagerBarDemo: DemoRenderer = (page, { showIcons = true, showCaptions = true }) => {
  const bar = { tabs: TEST_PAGER_TABS, showIcons, showCaptions };
  return (
    <>
      {renderControls(page, iconAndCaptionControls(showIcons, showCaptions))}
      <Stack>
        <PagerBar {...bar} />
        <View style={{ flexDirection: 'row', alignSelf: 'flex-start', backgroundColor: page.styleProp('MAIN_COLOR') }}>
          <PagerBar {...bar} direction="vertical" activeTabStyle={{ backgroundColor: 'transparent' }} />
        </View>
      </Stack>
    </>
  );
};

export const renderPagerDemo: DemoRenderer = (
  page,
  { showIcons = true, showCaptions = true, pagerBarPlacement = 'north' },
) => {
  const next = PLACEMENTS[PLACEMENTS.indexOf(pagerBarPlacement) + 1] ?? 'north';
  return (
    <>
      {renderControls(page, [
        [`Change Direction to "${next}"`, { pagerBarPlacement: next }],
        ...iconAndCaptionControls(showIcons, showCaptions),
      ])}
      <Pager
        tabs={TEST_PAGER_TABS}
        showIcons={showIcons}
        showCaptions={showCaptions}
        pagerBarPlacement={pagerBarPlacement}
        style={page.style('expand')}
        renderPageHeader={() => <UserCard user={TEST_PROVIDER} />}
        renderPage={({ activeTab, tab }) => (
          <View style={page.style('expand', 'center', { backgroundColor: TEST_PAGER_TABS[activeTab]?.color })}>
            <AdvancedText>{tab?.caption}</AdvancedText>
          </View>
        )}
      />
    </>
  );
};

export const renderButtonBarDemo: DemoRenderer = (page, { showIcons = true, showCaptions = false }) => {
  const bar = { buttons: TEST_BUTTON_BAR_BUTTONS, showIcons, showCaptions };
  return (
    <>
      {renderControls(page, iconAndCaptionControls(showIcons, showCaptions))}
      <Stack>
        <ButtonBar {...bar} />
        <View style={{ flexDirection: 'row' }}>
          <ButtonBar {...bar} direction="vertical" />
        </View>
      </Stack>
    </>
  );
};
