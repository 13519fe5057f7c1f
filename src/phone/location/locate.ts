import { geolocation, type Position } from './location';
import { POSITION_ERROR } from './position-error';

/** The precise position, else a rough one. The time limit, in milliseconds, holds for each. */
export async function locate(timeLimit: number): Promise<Position> {
  try {
    return await geolocation.getCurrentPosition({ highAccuracy: true, timeLimit });
  } catch (failure) {
    // Asking again would show the prompt a second time, and Android takes a second refusal for final.
    if (failure instanceof Error && 'code' in failure && failure.code === POSITION_ERROR.permissionDenied)
      throw failure;
    return geolocation.getCurrentPosition({ highAccuracy: false, timeLimit });
  }
}
