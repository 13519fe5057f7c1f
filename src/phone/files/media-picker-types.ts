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
  /** The picture for which the phone has ended the app: it may do so while the camera is open. Answers it once. */
  takeLostPicture(): Promise<PickedPicture | undefined>;
}
