import type { FileReference } from '../network/http-types';

export type MediaSource = 'library' | 'camera';

/** Can be sent as it is, as a part of a form. */
export interface PickedPicture extends Required<FileReference> {
  /** The same as `name`. */
  fileName: string;
}

export interface MediaPicker {
  /** Answers nothing when the person leaves without a picture. The camera needs its permission first. */
  pickPicture(source: MediaSource): Promise<PickedPicture | undefined>;
  /** What the camera has taken since then, if the phone ended the app meanwhile. */
  findLostPicture(since: number): Promise<PickedPicture | undefined>;
}
