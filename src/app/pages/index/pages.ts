// Loading a page's module registers its routes. Each area lists its own.
import './auth-pages';
import { deferRoutes } from '#/navigation/route-registry';

deferRoutes(() => require('./later-pages'));
