import type { PickedFile } from '#/api/routes/picked-files';
import { mixinFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import { get } from '#/core/utils/records';

const NO_PICTURE = { large_url: null, medium_url: null, thumb_url: null, tiny_url: null };

/** Uploads and removes a user's profile picture. */
export const UserAvatarActions = mixinFactory(
  'UserAvatarActions',
  ({ Parent }) =>
    class UserAvatarActions extends Parent {
      /** Whose picture it is: the host's `user` state, unless the host overrides this. */
      getAvatarUser(): UserRecord | undefined {
        return get<UserRecord>(this.getState(), 'user');
      }

      /** Takes the picture off every avatar of the user while the server changes it, and puts it back on a failure. */
      async withoutProfilePicture(user: UserRecord, hasAvatar: boolean, change: () => Promise<unknown>): Promise<void> {
        const store = this.getStore();
        const before = store.selectors.getUser(store.getState(), user) ?? user;
        void store.dispatch(store.actions.updateUsers({ ...before, ...NO_PICTURE, has_avatar: hasAvatar }));
        try {
          await change();
        } catch (error) {
          await this.fillInProfilePicture(before);
          throw error;
        }
      }

      /** Stores the record's picture: not over a newer one, nor into the store of a session that has ended meanwhile. */
      async fillInProfilePicture(user: UserRecord): Promise<void> {
        const store = this.getStore();
        const stored = store.selectors.getUser(store.getState(), user);
        if (!stored || stored.medium_url) return;
        const { id, has_avatar, large_url, medium_url, thumb_url, tiny_url } = user;
        await store.dispatch(store.actions.updateUsers({ id, has_avatar, large_url, medium_url, thumb_url, tiny_url }));
      }

      /** The new addresses come later, with the push event `avatarUploadComplete`. */
      async uploadProfilePictureAction(user: UserRecord, data: PickedFile): Promise<void> {
        await this.withoutProfilePicture(user, true, () => this.ombrixAPI('uploadUserAvatar', { user, data }));
      }

      async removeUserAvatarAction(): Promise<void> {
        const user = this.getAvatarUser();
        if (user) await this.withoutProfilePicture(user, false, () => this.ombrixAPI('removeUserAvatar', { user }));
      }

      /** Asks first. */
      removeProfilePicture(): void {
        this.showConfirmModal({
          title: this.langTerm('remove_your_profile_picture'),
          message: this.langTerm('are_you_sure_remove_profile_picture'),
          onConfirm: () => this.runDataAction('removeUserAvatar'),
        });
      }
    },
);
