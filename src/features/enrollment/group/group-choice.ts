import type { UserPayload } from '#/api/translators/users';
import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ToastRequest } from '#/component/toasts';
import type { ID } from '#/core/records/id';
import { DEFAULT_LOCALE } from '#/locales/terms';
import { withArticle } from './group-rules';

/** Sets the practice that a patient belongs to. */
export const GroupChoice = mixinFactory(
  'GroupChoice',
  ({ Parent }) =>
    class GroupChoice extends Parent {
      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          currentPractice: selectors.getCurrentPractice(state),
          currentUser: selectors.getCurrentUser(state),
        };
      }

      setTargetPracticeAction(targetPracticeID: ID | undefined, userID: ID | undefined): Promise<UserPayload> {
        return this.ombrixAPI('setTargetPracticeID', { targetPracticeID, userID });
      }

      getDeclineCaption(): string {
        const name = this.getState('currentPractice')?.name ?? '';
        const practice = this.getCurrentLocale() === DEFAULT_LOCALE ? withArticle(name) : name;
        return this.langTerm('group_none', { practice });
      }

      getSuccessToast(): ToastRequest {
        return { type: 'success', message: this.langTerm('group_practice_set') };
      }
    },
);
