import type { PlanRecord } from '#/core/records/plan';
import { mapPayloadToKeys } from '../toolkit/collection';

export const plans = mapPayloadToKeys<PlanRecord>([(plan) => `${plan.object || 'none'}_${plan.id || 0}`]);
