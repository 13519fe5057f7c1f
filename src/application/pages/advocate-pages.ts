// The pages of src/features/advocate, one import each.
import '#/features/advocate/advocate-home/advocate-home-page';
