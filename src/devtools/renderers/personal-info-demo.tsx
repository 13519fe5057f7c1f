import { renderControls } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { PersonalInfoForm } from '#/ui/people/personal-info-form/personal-info-form';

const NOBODY = { id: 'sample' };

export const renderPersonalInfoDemo: DemoRenderer = (page, { columns = 6, viewOnly = false, reviewState = false }) => (
  <>
    {renderControls(page, [
      [`Columns: ${columns}`, { columns: columns >= 6 ? 1 : columns + 1 }],
      [`Turn View Only ${viewOnly ? 'Off' : 'On'}`, { viewOnly: !viewOnly }],
      [`Turn Review ${reviewState ? 'Off' : 'On'}`, { reviewState: !reviewState }],
    ])}
    <PersonalInfoForm
      user={page.getState('currentUser') ?? NOBODY}
      columns={columns}
      viewOnly={viewOnly}
      reviewState={reviewState}
    />
  </>
);
