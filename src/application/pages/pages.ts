// Loading a page's module registers its routes. Each feature lists its own.
import './sign-in-pages';
import './enrollment-pages';
import './request-pages';
import './billing-pages';
import './chart-pages';
import './history-pages';
import './pharmacy-pages';
import './prescribing-pages';
import './video-pages';
import './guests-pages';
import './workspace-pages';
import './scheduling-pages';
import './advocate-pages';
import './account-pages';
import './demo-pages';
import './debug-pages';
