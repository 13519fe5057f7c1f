import type { ApplicationServices } from '#/component/application-services';
import type { ID } from '#/core/records/id';
import type { EntryArgs } from '#/navigation/route-entry';
import type { PageEntry } from '#/ui/frame/pages/page-types';

// What the three pages share that link an account to an employer group or a primary practice.

const isGroupPageStepVisible = ({ state, selectors }: EntryArgs): boolean => selectors.mountGroupScreens(state);

const shouldGroupPageMount = ({ direction, state, selectors }: EntryArgs): boolean =>
  direction === 'back' || selectors.mountGroupScreens(state);

export const groupEntry = {
  area: 'insurance',
  step: { caption: 'account_setup', visible: isGroupPageStepVisible },
  shouldMount: shouldGroupPageMount,
} satisfies PageEntry;

export const practiceTitle = ({ state, selectors }: EntryArgs): string =>
  selectors.getCurrentPractice(state)?.name ?? '';

/** From here on, requests are made in the name of this practice. */
export function namePracticeInRequests(app: Pick<ApplicationServices, 'getAPI'>, id: ID | null | undefined): void {
  for (const name of ['Practice-Id', 'OX-Practice-Id']) app.getAPI().ombrixAPI.setDefaultHeader(name, id?.toString());
}

/** "an Acme", "a Maple Street Clinic": for English alone. */
export const withArticle = (name: string): string => `${/^[aeiou]/i.test(name) ? 'an' : 'a'} ${name}`;
