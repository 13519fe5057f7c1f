/*
 * Changes the e-mail address and password of a user, and starts a password reset. A password can
 * be changed with a reset token or with the current password. The required list, method, URL and
 * data each test `resetPasswordToken` for themselves, so a change to one branch has to be matched
 * in all four.
 */
import { route } from '../route';
import { path, rootPath } from '../route-url';
import type { IDs, Texts } from './arguments';

type PasswordChange = Texts<'password' | 'confirmPassword'> &
  Partial<IDs<'userID'> & Texts<'currentPassword' | 'resetPasswordToken'>>;

export const credentialRoutes = {
  resetUserPassword: route<Texts<'email'>>({
    required: ['email'],
    method: 'POST',
    url: () => rootPath`/users/password.json`,
    // The platform and the practice handle are read from the configuration when the data is built,
    // so callers pass the e-mail address alone.
    data: ({ email }, { engine }) => ({
      user: {
        email,
        passwordResetRequestedFrom: 'mobile',
        platform: engine.getConfigValue('device.platform'),
        practiceHandle: engine.getConfigValue('currentPractice.handle'),
      },
    }),
  }),

  updateUserEmail: route<IDs<'userID'> & Texts<'email' | 'currentPassword'>>({
    required: ['userID', 'email', 'currentPassword'],
    method: 'PUT',
    url: ({ userID }) => path`/current_user/${userID}/update_email`,
    data: ({ email, currentPassword }) => ({ email, current_password: currentPassword }),
  }),

  updateUserPassword: route<PasswordChange>({
    // An empty token counts as none, and the user id and current password are then required.
    required: ({ resetPasswordToken }) =>
      resetPasswordToken
        ? ['password', 'confirmPassword']
        : ['password', 'confirmPassword', 'userID', 'currentPassword'],
    method: ({ resetPasswordToken }) => (resetPasswordToken ? 'PATCH' : 'PUT'),
    url: ({ resetPasswordToken, userID }) =>
      resetPasswordToken ? rootPath`/users/password.json` : path`/current_user/${userID}/update_password`,
    data: ({ resetPasswordToken, password, confirmPassword, currentPassword }) => {
      // With a token the passwords are nested under `user`; without one they stay at the top
      // level.
      const passwords = { password_confirmation: confirmPassword, password };
      return resetPasswordToken
        ? { user: { ...passwords, reset_password_token: resetPasswordToken } }
        : { ...passwords, current_password: currentPassword };
    },
  }),
};
