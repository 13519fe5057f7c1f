import { View } from 'react-native';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import { FunFacts } from '#/wide-screen/workspace/fun-facts/fun-facts';
import { QuickVisitCard } from '#/wide-screen/workspace/quick-visit-card/quick-visit-card';
import { ResourcesPanel } from '#/wide-screen/workspace/resources-panel/resources-panel';

export const renderFunFactsDemo: DemoRenderer = () => (
  <View style={{ height: 300 }}>
    <FunFacts />
  </View>
);

export const renderQuickVisitCardDemo: DemoRenderer = () => (
  <Stack>
    <QuickVisitCard />
    <QuickVisitCard provider={TEST_PROVIDER} date="Today, 3:30 pm" iconName="chevron-right" />
    <QuickVisitCard provider={TEST_PROVIDER} noPadding />
  </Stack>
);

export const renderResourcesPanelDemo: DemoRenderer = () => <ResourcesPanel />;
