/*
 * Gathers the demo pages in one object keyed by page name, so that a single late require can reach
 * them all.
 */
import { ColorDemoPage } from './color-demo/color-demo-page';
import { ComponentDemoPage } from './component-demo-page';
import { FieldDemoPage } from './field-demo/field-demo-page';
import { IconDemoPage } from './icon-demo/icon-demo-page';
import { MiscDemoPage } from './misc-demo/misc-demo-page';

export const DemoPages = { ComponentDemoPage, ColorDemoPage, FieldDemoPage, IconDemoPage, MiscDemoPage };
