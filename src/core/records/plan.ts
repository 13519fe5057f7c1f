/*
 * Types a plan or an add-on, told apart by `object` when present.
 */
import type { ID } from './id';

export interface PlanRecord {
  id?: ID;
  object?: 'plan' | 'addon';
  price?: number;
}
