import type Pusher from 'pusher-js';
import * as library from 'pusher-js/react-native';
import { createPushClient, type Push } from './push-client';

// The phone build exports its class by name, although its types declare a default export.
const Client: typeof Pusher = Reflect.get(library, 'Pusher') ?? library.default;

export const push: Push = {
  createClient: (options) => createPushClient(Client, options),
};
