import '#/features/sign-in/forgot-password/forgot-password-page';
import '#/features/sign-in/login/login-page';
import '#/features/sign-in/mobile-not-supported/mobile-not-supported-page';
import '#/features/sign-in/not-belong-to-practice/not-belong-to-practice-page';
import '#/features/sign-in/registration/registration-page';
import '#/features/sign-in/sales-home-route';
import '#/features/sign-in/set-new-password/set-new-password-page';
import '#/features/sign-in/unlock-routes';
