import { Platform } from 'react-native';
import { API } from '#/api/api';
import { componentFactory } from '#/component/component-factory';
import { Events } from '#/component/events';
import type { ResolveArgs } from '#/component/store-binding';
import { type Config, type ConfigAdditions, ConfigManager } from '#/core/config/config-manager';
import { Theme } from '#/core/theme/theme';
import { hashString } from '#/core/utils/digest';
import { VideoSessionManager } from '#/features/video/video-session-manager/video-session-manager';
import { DEFAULT_LOCALE, isLocale, type Locale } from '#/locales/terms';
import { appWindow } from '#/phone/screen/app-window';
import { DataStore } from '#/store/data-store';
import { AppActions } from './app-actions';
import { QVApplication } from './application-base';
import { fetchLaterCode, type LaterCode } from './later-code/fetch';
import { ombrixStyles } from './ombrix-styles';

const toSessionDigest = (token: string | undefined) => token && hashString(token).toUpperCase();

/** The signed-in user's, also while a guarantor acts for a dependent. */
function getPreferredLocale({ state, selectors }: ResolveArgs): Locale | undefined {
  const userID = selectors.getMasterUserID(state);
  const locale = userID && selectors.getUserPreferenceValue(state, 'locale', '', undefined, userID);
  return isLocale(locale) ? locale : undefined;
}

/** The first layer of the `Application`: the services that it owns, and the configuration that it keeps up to date. */
export const ApplicationCore = componentFactory(
  'ApplicationCore',
  ({ Parent }) =>
    class ApplicationCore extends Parent {
      override styleSheet = ombrixStyles;

      override store = this.props.store ?? new DataStore();
      readonly configManager = this.props.configManager ?? new ConfigManager();
      readonly API = this.props.api ?? new API({ configManager: this.configManager });
      /** The root's, where there is one: it was built from the same branding record. */
      readonly theme = this.context.theme ?? new Theme(this.props.theme);
      /** There once `loadLaterCode` has succeeded, as it has wherever somebody is signed in. */
      protected laterCode: LaterCode | undefined;
      private chosenLocale: Locale | undefined;
      protected deviceUniqueID: string | undefined;
      /** Where the launching link led, without what was meant for its recipient alone. */
      protected intentURI: string | undefined;

      override construct(): void {
        super.construct();
        this.API.setConfigManager(this.configManager).setApp(this);
      }

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ appReady: false, testModeHidden: false }),
          currentUser: args.selectors.getCurrentUser(args.state),
          locale: this.chosenLocale ?? getPreferredLocale(args) ?? this.props.locale ?? DEFAULT_LOCALE,
        };
      }

      onStateUpdated_locale(locale: Locale, _former: Locale | undefined, initial: boolean): void {
        appWindow.setLanguage(locale);
        if (!initial) void this.redrawEverything();
      }

      /** Makes every component resolve its properties again, and with them its texts and styles. */
      protected redrawEverything(): Promise<void> {
        const { dispatch, actions, getState } = this.store;
        const counter = Math.max(Date.now(), getState().ui.forceFullUpdateCounter + 1);
        return dispatch(actions.updateUIForceFullUpdateCounter(counter));
      }

      /** Whatever leads past the sign-in page waits for this: it brings the other pages, calls and languages. */
      async loadLaterCode(): Promise<LaterCode> {
        this.laterCode ??= await fetchLaterCode();
        this.API.ombrixAPI.registerRoutes(this.laterCode.ombrixRoutes);
        return this.laterCode;
      }

      override getAPI(): API {
        return this.API;
      }

      override getTheme(): Theme {
        return this.theme;
      }

      override getConfigManager(): ConfigManager {
        return this.configManager;
      }

      getConfig(): Config {
        return this.configManager.getConfig();
      }

      getEnvironment(): string {
        return this.configManager.configEnvironment();
      }

      getLocale(): Locale {
        return this.getState('locale');
      }

      /** Wins over the user's preference for as long as the app runs. */
      setLocale(locale: Locale): void {
        this.chosenLocale = locale;
        this.setState({ locale });
      }

      isAppReady(): boolean {
        return this.getState('appReady');
      }

      /** Puts what analytics events tell of session, device, practice and user into the configuration. */
      updateAppConfig(...additions: ConfigAdditions[]): void {
        const { physicalWidth, physicalHeight, pixelRatio } = this.theme.getScreenInfo();
        const token = this.API.ombrixAPI.getAuthToken();
        const facts = {
          session: this.isAppReady() ? this.memoizeWithCacheID('session', toSessionDigest, [token]) : undefined,
          device: { uuid: this.deviceUniqueID, platform: Platform.OS },
          screen: { width: physicalWidth, height: physicalHeight, ratio: pixelRatio },
          app: { ...this.theme.getThemeProperties().APPLICATION, intentURI: this.intentURI },
          ...this.store.selectors.getMetricsConfig(this.store.getState()),
        };
        this.configManager.replaceAdditions(Object.assign(facts, ...additions));
      }
    },
  { parent: QVApplication, mixins: [Events, VideoSessionManager, AppActions] },
);
