/** Thrown by a route to answer with a status and `{ errors: [message] }`, or with a body of its own. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly body: object = { errors: [message] },
  ) {
    super(message);
  }
}

export const unauthorized = (message = 'You need to sign in or sign up before continuing.') =>
  new Refusal(401, message);

/** Not 401, which would sign the person out of the app. */
export const forbidden = (message = 'You are not allowed to do that.') => new Refusal(403, message);

export const notFound = (noun: string) => new Refusal(404, `${noun} not found.`);

/** With a `code` the app tells the reason in the person's language. */
export const invalid = (message: string, code?: string) =>
  new Refusal(422, message, { errors: [message], error_codes: code && [code] });
