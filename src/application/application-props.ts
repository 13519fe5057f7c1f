import type { API } from '#/api/api';
import type { ApplicationServices } from '#/component/application-services';
import type { BaseProps } from '#/component/component-props';
import type { RouteRequest } from '#/component/navigation-services';
import type { ConfigManager } from '#/core/config/config-manager';
import type { ID } from '#/core/records/id';
import type { Branding } from '#/core/theme/theme-properties';
import type { PlainRecord } from '#/core/utils/records';
import type { Locale } from '#/locales/terms';
import type { DataStore, StoreAction } from '#/store/data-store';
import type { SideMenuContentProps } from '#/ui/frame/side-menu-content/side-menu-content';

export interface ApplicationProps extends BaseProps {
  /** Recorded store actions, replayed at the start. */
  data?: StoreAction[];
  environment?: string;
  /** The build's branding record. */
  theme?: Branding;
  practiceHandle?: string;
  /** What fields fill themselves with in debug mode. */
  pageData?: PlainRecord;
  defaultRoute?: RouteRequest;
  sessionToken?: string;
  /** The link that launched the app. */
  intentURI?: string;
  hideTestMode?: boolean;
  /** The language until a signed-in user prefers another. */
  locale?: Locale;

  store?: DataStore;
  configManager?: ConfigManager;
  api?: API;

  onStart?: (app: ApplicationServices) => void;
  /** The first page waits for it. */
  onReady?: (app: ApplicationServices) => unknown;
  /** The start has failed. */
  onError?: (error: unknown) => void;
  onShutdown?: (app: ApplicationServices) => void;
  /** Answering false keeps the former practice's branding. */
  onPracticeChange?: (change: { newPracticeID: ID | undefined; oldPracticeID: ID | undefined }) => unknown;
  onGetSideMenuItems?: SideMenuContentProps['onGetSideMenuItems'];
  onGetSessionProp?: (path: string, fallback: unknown) => unknown;
}
