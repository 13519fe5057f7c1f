// The pages of src/features/chart, one import each.
import '#/features/chart/charting-page/charting-page';
