// Loading a page's module registers its routes. Each feature lists its own.
import './sign-in-pages';
import './enrollment-pages';
import './request-pages';
import './video-pages';
import './workspace-pages';
import './demo-pages';
import './passed-over-routes';
