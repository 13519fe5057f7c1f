/** The parameters of the current intent. A deep link may bring any others. */
export interface IntentParams {
  areaMode?: string | null;
  areaSubMode?: string | null;
  email?: string;
  enroll?: boolean | string;
  resetPasswordToken?: string | null;
  invitationToken?: string | null;
  userTags?: string | string[];
  visitHistory?: unknown;
  filter?: string;
  component?: string;
  [linkParameter: string]: unknown;
}

export interface RouteRecord {
  flow?: string;
  page?: string;
  props?: object;
  force?: boolean;
  reset?: boolean;
}

/** A route to come back to, with the intent parameters that it had. */
export interface RedirectRecord extends RouteRecord {
  urlParams?: IntentParams;
}
