import '#/features/billing/billing-page/billing-page';
import '#/features/billing/billing-skip-charging-page/billing-skip-charging-page';
import '#/features/billing/billing-success-page/billing-success-page';
import '#/features/billing/credit-card-page/credit-card-page';
