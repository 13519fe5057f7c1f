import type { PickedFile } from '#/api/routes/picked-files';
import { mixinFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { isSameID } from '#/core/domain/ids';
import { isDependentUser } from '#/core/domain/roles';
import type { UserRecord } from '#/core/records/user';
import { UserAvatarActions } from '#/ui/people/user-avatar-actions';
import { MediaLibraryModal } from '#/ui/toolkit/dialogs/media-library-modal/media-library-modal';

const LONGEST_WAIT_FOR_ANNOUNCEMENT = 10_000;

/** The avatar's upload: from the picker until the new picture is in the store. */
export const AvatarUpload = mixinFactory(
  'AvatarUpload',
  ({ Parent }) =>
    class AvatarUpload extends Parent {
      private takeDownFailure = () => {};

      override resolveState(args: ResolveArgs) {
        return { ...super.resolveState(args), ...this.getState({ loadingPicture: false }) };
      }

      onStateUpdated_user(user: UserRecord | undefined, previous: UserRecord | undefined): void {
        const hasNewPicture = Boolean(user?.medium_url) && user?.medium_url !== previous?.medium_url;
        if (hasNewPicture || user?.id !== previous?.id) this.setStatePassive({ loadingPicture: false });
      }

      /** Lets the person take or choose a picture, and uploads it. */
      onAvatarUpload(): void {
        this.pushModal(
          <MediaLibraryModal
            onMediaSelected={({ data }) => this.runHandler(() => this.addProfilePicture(data))}
            onMediaError={({ type }) => {
              this.showToastError(this.langTerm(type === 'camera' ? 'failed_take_picture' : 'failed_select_image'));
            }}
          />,
        );
      }

      async addProfilePicture(data: PickedFile): Promise<void> {
        const user = this.getAvatarUser();
        if (!user) return;
        this.takeDownFailure();
        this.clearDelay('announcement');
        this.setState({ loadingPicture: true });
        try {
          await this.runAction('uploadProfilePicture', user, data);
        } catch {
          this.giveUpOnPicture();
          return;
        }
        this.delay(() => this.askForPicture(user), LONGEST_WAIT_FOR_ANNOUNCEMENT, 'announcement');
      }

      /** The push event that announces the new picture is lost when the connection drops at that moment. */
      private async askForPicture(before: UserRecord): Promise<void> {
        const isStillAwaited = () => this.getState('loadingPicture') && this.getAvatarUser()?.id === before.id;
        if (!isStillAwaited()) return;

        const query = isDependentUser(before) ? { userID: before.creator_user_id, dependentID: before.id } : {};
        const answer = await this.ombrixAPI('getUser', query).catch(() => undefined);
        const now = answer?.data.users.find(({ id }) => isSameID(id, before.id));
        const isAwaited = isStillAwaited();
        await this.fillInProfilePicture(now?.medium_url ? now : before);
        if (!isAwaited) return;
        if (now?.medium_url) this.setState({ loadingPicture: false });
        else this.giveUpOnPicture();
      }

      private giveUpOnPicture(): void {
        this.setState({ loadingPicture: false });
        this.takeDownFailure = this.showLoss(this.langTerm('there_was_an_error_updating_your_profile_picture'));
      }
    },
  UserAvatarActions,
);
