import '#/features/account/my-account/my-account-page';
import '#/features/account/settings/settings-page';
import '#/features/account/help/help-page';
