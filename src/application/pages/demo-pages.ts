// The pages of src/devtools/demo-pages load when one of them is first shown.
import '#/devtools/demo-pages/demo-routes';
