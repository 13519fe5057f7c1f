import { API } from '#/api/api';
import { Application } from '#/application/application';
import { ConfigManager } from '#/core/config/config-manager';
import { Theme } from '#/core/theme/theme';
import { getThemeProps } from '#/core/theme/theme-properties';
import * as records from '#/core/utils/records';
import * as text from '#/core/utils/text';
import * as values from '#/core/utils/values';
import * as Color from '#/framework/theme/color';
import { StyleSheetBuilder } from '#/framework/theme/style-sheet-builder';
import { language } from '#/locales/terms';
import { AppNavigationService } from '#/navigation/app-navigation-service';
import { NavigationService } from '#/navigation/navigation-service';
import { getRoutes } from '#/navigation/route-registry';
import { DataStore } from '#/store/data-store';
import { Components, Mixins, Modals } from './console-tables';

/** The parts of the app, for trying them in the console: `new ombrix.DataStore()`. */
export const ombrix = {
  API,
  Application,
  AppNavigationService,
  BaseUtils: { ...records, ...text, ...values },
  Color,
  Components,
  ConfigManager,
  DataStore,
  Language: language,
  Mixins,
  Modals,
  NavigationService,
  Pages: getRoutes(),
  StyleSheetBuilder,
  Theme,
  ThemeProperties: getThemeProps,
};
