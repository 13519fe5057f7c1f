import type { ComponentBase } from '#/component/component-base';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { HTMLEditor } from '#/ui/toolkit/text/html-editor/html-editor';
import { PatientAccountTitleButton } from '#/wide-screen/frame/patient-account-title-button/patient-account-title-button';
import { UserProfileButton } from '#/wide-screen/frame/user-profile-button/user-profile-button';

const person = (id: string, full_name: string, others?: object) => ({
  id,
  full_name,
  role: 'patient',
  email: 'ann@example.test',
  is_dependent: false,
  ...others,
});

const FAMILY = [
  person('sample-ann', 'Ann Sample'),
  person('sample-kim', 'Kim Sample', { is_dependent: true, creator_user_id: 'sample-ann' }),
  person('sample-theo', 'Theo Sample', { is_dependent: true, creator_user_id: 'sample-ann' }),
];

/** The store of the demos has no patient. */
function loadSampleFamily(button: ComponentBase | null): void {
  const session = { masterUserID: 'sample-ann', currentUserID: 'sample-ann' };
  void button?.getStore().multiDispatchUpdate({ data: { users: FAMILY, session } });
}

export const renderAccountButtonsDemo: DemoRenderer = () => (
  <Stack>
    <PatientAccountTitleButton ref={loadSampleFamily} />
    <UserProfileButton showAvatar />
  </Stack>
);

const SAMPLE_TEXT =
  '<h2>Hello</h2><p>I have been a <b>family doctor</b> since 2009. Read more on ' +
  '<a href="https://practice.test/about">our site</a>.</p><ul><li>Children</li><li>Adults</li></ul>';
const EDITOR_SIZE = { height: 400 };

export const renderHTMLEditorDemo: DemoRenderer = () => (
  <HTMLEditor title="Sample text" value={SAMPLE_TEXT} style={EDITOR_SIZE} />
);
