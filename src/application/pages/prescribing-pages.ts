// The pages of src/features/prescribing, one import each.
import '#/features/prescribing/edit-prescription/edit-prescription-page';
import '#/features/prescribing/prescribe-summary/prescribe-summary-page';
