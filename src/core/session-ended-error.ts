import { SilentError } from './silent-error';

/** What a call ends in when its answer comes after a sign-out. Nobody is told of it, and nothing is to be undone. */
export class SessionEndedError extends SilentError {
  constructor() {
    super('The session has ended');
    this.name = 'SessionEndedError';
  }
}
