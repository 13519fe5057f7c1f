/**
 * Builds tests of a user's roles from patterns. One factory reads `role` alone, the other also the
 * entries of `roles`, and the exported constants are their products. The patterns ignore case and
 * are anchored at both ends, so "physician_assistant" is no provider. A missing user passes none
 * of them, while one user may pass several.
 */
interface RoleHolder {
  role?: string | null;
  roles?: readonly ({ role?: string | null } | null)[] | null;
  is_dependent?: boolean | null;
}

export type RoleTest = (user: RoleHolder | null | undefined) => boolean;

/**
 * A missing role is tested as an empty text, which none of the patterns below match. The patterns
 * are shared between calls, so they must not have the `g` flag, with which `test` resumes after
 * its last match.
 */
function matches(pattern: RegExp, role: string | null | undefined): boolean {
  return pattern.test(role ?? '');
}

/** A test of the user's primary role alone. */
export function primaryRoleCheckerFactory(pattern: RegExp): RoleTest {
  return (user) => matches(pattern, user?.role);
}

/** A test that any of the user's roles can pass. */
export function roleCheckerFactory(pattern: RegExp, extraTest?: (user: RoleHolder) => boolean): RoleTest {
  return (user) => {
    if (!user) return false;
    const hasRole = matches(pattern, user.role) || (user.roles ?? []).some((entry) => matches(pattern, entry?.role));
    // The extra test gets the whole user, not the entry that matched, and runs only after a role
    // has matched.
    return hasRole && (extraTest?.(user) ?? true);
  };
}

export const isAdminUser = primaryRoleCheckerFactory(/^(admin|superadmin|customeradmin|support)$/i);
export const isSchedulerUser = primaryRoleCheckerFactory(/^scheduler$/i);
export const isAdvocateUser = roleCheckerFactory(/^advocate$/i);
export const isAnalyzerUser = roleCheckerFactory(/^analyzer$/i);
export const isPatientUser = roleCheckerFactory(/^patient$/i);
/**
 * A patient whose `is_dependent` is null or missing is neither a guarantor nor a dependent, as
 * both tests compare strictly.
 */
export const isGuarantorUser = roleCheckerFactory(/^patient$/i, (user) => user.is_dependent === false);
export const isDependentUser = roleCheckerFactory(/^patient$/i, (user) => user.is_dependent === true);
export const isProviderUser = roleCheckerFactory(/^physician$/i);
export const isOwnerUser = roleCheckerFactory(/^owner$/i);
export const isSalesUser = roleCheckerFactory(/^sales$/i);
export const isAttendeeUser = roleCheckerFactory(/^attendee$/i);
export const hasPatientAsPrimaryRole = primaryRoleCheckerFactory(/^patient$/i);
export const hasProviderAsPrimaryRole = primaryRoleCheckerFactory(/^physician$/i);

/** The entries of `roles` that may charge any visit, and those that may charge the visit they apply to. */
export const isChargingRole = primaryRoleCheckerFactory(/^(admin|superadmin|owner)$/i);
export const isVisitChargingRole = primaryRoleCheckerFactory(/^(observer|attending)$/i);
