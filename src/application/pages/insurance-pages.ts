import '#/features/insurance/add-insurance-question/add-insurance-question-page';
import '#/features/insurance/insurance-page/insurance-page';
import '#/features/insurance/review-insurance/review-insurance-information-page';
