// The pages of src/app/pages/patient-home, one import each.
import '#/app/pages/patient-home/upcoming-visit/upcoming-visit-page';
