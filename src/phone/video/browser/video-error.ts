/*
 * Turns anything thrown into a code and a message.
 */
import type { VideoError } from '../video-types';

export function toVideoError(error: unknown): VideoError {
  return error instanceof Error
    ? { code: error.name, message: error.message }
    : { code: 'unknown', message: String(error) };
}
