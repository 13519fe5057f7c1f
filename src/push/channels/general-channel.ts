import { ChannelBase } from './channel-base';

/** The channel that every client joins. It carries no event that the app acts on. */
export class GeneralChannel extends ChannelBase {
  start(): void {}
}
