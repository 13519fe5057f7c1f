import type { ApplicationServices } from '#/component/application-services';
import type { UserRecord } from '#/core/records/user';

/** A guest has no account and so no home: they are signed out, and nothing of theirs stays on the device. */
export async function leaveQuickVisit(
  app: Pick<ApplicationServices, 'logout' | 'getNavigationService'>,
  user: UserRecord | null | undefined,
): Promise<void> {
  if (!user?.id || user.guest) await app.logout();
  else await app.getNavigationService().navigateTo({ flow: 'patientHome', reset: true });
}
