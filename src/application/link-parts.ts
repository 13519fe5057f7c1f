import type { IntentParams } from '#/core/records/ui';
import { parseURIParts } from '#/core/utils/url';

/** What a link of the app's own scheme asks for. */
export interface LinkParts {
  command: string;
  practiceHandle?: string;
  sessionToken?: string;
  quickVisitID?: string;
  resetPasswordToken?: string;
  environment?: string;
  /** Host and port of a developer's remote console. */
  rcip?: string;
  rcport?: string;
  flow?: string;
  page?: string;
  force: boolean;
  /** What pages may read: every parameter but the session token. */
  intentParams: IntentParams;
}

export function gatherURIParts(link: string | undefined): LinkParts {
  const { hostname, params: texts } = parseURIParts(link);
  const tokens = Object.entries(texts).filter(([name]) => /token/i.test(name));
  const params = { ...parseURIParts(link, { convertParams: true }).params, ...Object.fromEntries(tokens) };
  const { secureAuthenticationToken, secure_authentication_token, reset_password_token, ...intentParams } = params;
  const resetPasswordToken = texts.resetPasswordToken || texts.reset_password_token;

  return {
    command: texts.command || hostname,
    practiceHandle: texts.practice || texts.practiceHandle,
    sessionToken: texts.secureAuthenticationToken || texts.secure_authentication_token,
    quickVisitID: texts.quickVisitID || texts.quickVisitId,
    resetPasswordToken,
    environment: texts.environment,
    rcip: texts.rcip,
    rcport: texts.rcport,
    flow: texts.flow,
    page: texts.page,
    force: Boolean(params.force),
    intentParams: { ...intentParams, ...(resetPasswordToken && { resetPasswordToken }) },
  };
}
