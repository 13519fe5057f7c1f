import '#/features/prescribing/edit-prescription/edit-prescription-page';
import '#/features/prescribing/prescribe-summary/prescribe-summary-page';
