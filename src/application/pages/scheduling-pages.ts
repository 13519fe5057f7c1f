// The pages of src/features/scheduling, one import each.
import '#/features/scheduling/scheduler-page/scheduler-page';
