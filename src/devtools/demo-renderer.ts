import type { ReactNode } from 'react';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import type { PagerBarPlacement } from '#/ui/toolkit/layout/pager/pager';
import type { DemoPage } from './demo-pages/component-demo-page';

/** What the control buttons change. Each renderer has its own defaults. */
export interface DemoOptions {
  showIcons?: boolean;
  showCaptions?: boolean;
  pagerBarPlacement?: PagerBarPlacement;
  columns?: number;
  viewOnly?: boolean;
  showNoInsurance?: boolean;
  reviewState?: boolean;
  grouped?: boolean;
  simpleView?: boolean;
  selectedPharmacy?: PharmacyRecord;
}

/** Draws one component, or a few alike, on sample data. It keeps nothing between calls. */
export type DemoRenderer = (page: DemoPage, options: DemoOptions) => ReactNode;
