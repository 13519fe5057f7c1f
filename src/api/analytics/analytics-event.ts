export interface AnalyticsEvent {
  area?: string;
  /** What happened: "selected", "changed", "succeeded" … */
  action?: string;
  /** What it happened to: a control, a field, an action, a page. */
  actionTarget?: string;
  /** The kind of target: "button", "field", "action" … */
  targetType?: string;
  targetName?: string;
  value?: string | number | boolean | null;
  /** The first four are reported. */
  extraData?: (string | number | boolean | null | undefined)[];
  flow?: string;
  page?: string;
  role?: string | null;
}

export function generateEventName({
  area,
  actionTarget,
  action,
  role,
  targetType,
  targetName,
}: AnalyticsEvent): string {
  return [area, actionTarget, action, (role || 'unknown').toLowerCase(), targetType, targetName].join(':');
}
