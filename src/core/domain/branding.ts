import { get } from '#/core/utils/records';

/** Where the versions of the branding record have kept the handle, the newest first. */
const HANDLE_PATHS = [
  'APPLICATION.practiceHandle',
  'APPLICATION.practiceID',
  'PRACTICE_HANDLE',
  'application.practiceHandle',
  'practiceHandle',
  'practiceID',
  'practiceId',
];

/** The handle of the practice that a branding record or a theme table is made for. */
export function getPracticeHandleFromBranding(branding: unknown): string | undefined {
  return HANDLE_PATHS.map((path) => get<string | number>(branding, path))
    .find(Boolean)
    ?.toString();
}
