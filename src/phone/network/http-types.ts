/** A file on the device, as a picker gives it. */
export interface FileReference {
  uri: string;
  type?: string;
  name?: string;
}

export interface FormPart {
  name: string;
  value: string | FileReference;
}

export interface HTTPRequest {
  method: string;
  url: string;
  headers: Record<string, string>;
  /** A list is sent as a multipart form, whose content type the client sets. */
  body?: string | FormPart[];
  /** Milliseconds after which the request fails. */
  timeLimit: number;
  /** Neither sends cookies nor takes any. */
  withoutCookies?: boolean;
}

export interface HTTPAnswer {
  status: number;
  statusText?: string;
  headers: Record<string, string>;
  text: string;
}

export interface HTTP {
  /** Resolves with whatever the server answers; rejects when no whole answer comes. */
  request(request: HTTPRequest): Promise<HTTPAnswer>;
  clearAllCookies(): Promise<void>;
}
