// The pages of src/features/pharmacy, one import each.
import '#/features/pharmacy/pharmacy-search/pharmacy-search-page';
