// Loading a page's module registers its routes. Each area lists its own.
import './auth-pages';
import './enrollment-pages';
import './visit-request-pages';
import './patient-home-pages';
import './video-pages';
import './provider-pages';
import './demo-pages';
import './passed-over-routes';
