// The pages of src/app/pages/auth, one import each.
import '#/app/pages/auth/forgot-password/forgot-password-page';
import '#/app/pages/auth/login/login-page';
import '#/app/pages/auth/mobile-not-supported/mobile-not-supported-page';
import '#/app/pages/auth/not-belong-to-practice/not-belong-to-practice-page';
import '#/app/pages/auth/registration/registration-page';
import '#/app/pages/auth/set-new-password/set-new-password-page';
import '#/app/pages/auth/unlock-routes';
