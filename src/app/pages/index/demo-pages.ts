// The pages of src/app/pages/demo load when one of them is first shown.
import '#/app/pages/demo/demo-routes';
