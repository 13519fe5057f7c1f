/*
 * Hands the shared client builder the browser's build of pusher-js.
 */
import Pusher from 'pusher-js';
import { createPushClient, type Push } from './push-client';

export const push: Push = {
  createClient: (options) => createPushClient(Pusher, options),
};
