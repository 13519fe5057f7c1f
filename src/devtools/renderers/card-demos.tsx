import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PATIENT, TEST_PATIENT_VALIDATED_INSURANCE, TEST_PROVIDER } from '#/devtools/fixtures/test-users';
import { UserCard } from '#/ui/people/user-card/user-card';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { SelectableUserCard } from '#/wide-screen/people/selectable-user-card/selectable-user-card';

const renderedExtra = <AdvancedText style={{ color: 'red' }}>Rendered Extra Info</AdvancedText>;

const CARDS = [
  { size: 'small', user: TEST_PROVIDER, extraInfo: 'Available Now', showTitle: true },
  { size: 'small', user: TEST_PROVIDER, extraInfo: renderedExtra },
  { user: TEST_PROVIDER, extraInfo: 'Available Now' },
  { user: TEST_PROVIDER, extraInfo: renderedExtra },
  { user: TEST_PATIENT, hiddenFields: ['email', 'phone'] },
  { user: TEST_PATIENT, hiddenFields: ['genderAge', 'insurance'] },
  { user: TEST_PATIENT_VALIDATED_INSURANCE, hiddenFields: ['email', 'phone'] },
  { size: 'large', user: TEST_PROVIDER },
  { size: 'large', user: TEST_PATIENT },
] as const;

export const renderUserCardDemo: DemoRenderer = () => (
  <Stack>
    {CARDS.map((card, position) => (
      <UserCard key={position} avatarIcon="multiple-users" {...card} />
    ))}
  </Stack>
);

export const renderSelectableUserCardDemo: DemoRenderer = () => (
  <Stack>
    <SelectableUserCard provider={TEST_PROVIDER} extraInfo="Available Now" />
    <SelectableUserCard provider={TEST_PROVIDER} extraInfo={renderedExtra} />
    <SelectableUserCard patient={TEST_PATIENT} hiddenFields={['email', 'phone']} />
    <SelectableUserCard patient={TEST_PATIENT} hiddenFields={['genderAge', 'insurance']} />
    <SelectableUserCard patient={TEST_PATIENT_VALIDATED_INSURANCE} />
  </Stack>
);
