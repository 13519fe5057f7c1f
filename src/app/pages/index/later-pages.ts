// The areas that the sign-in page does without: they load when a route of theirs is first looked for.
import './enrollment-pages';
import './visit-request-pages';
import './patient-home-pages';
import './video-pages';
import './provider-pages';
import './demo-pages';
import './passed-over-routes';
