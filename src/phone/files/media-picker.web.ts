import type { MediaPicker, PickedPicture } from './media-picker-types';

function toPicture(file: File): PickedPicture {
  // An object URL shares the app's origin, so a page or a drawing with scripts must not get one.
  if (!file.type.startsWith('image/') || file.type.includes('xml')) throw new Error('The chosen file is no picture');
  return { uri: URL.createObjectURL(file), type: file.type, name: file.name, fileName: file.name };
}

function chooseFile(useCamera: boolean): Promise<File | undefined> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/*';
    input.hidden = true;
    if (useCamera) input.setAttribute('capture', 'environment');
    const finish = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    document.body.append(input);
    input.click();
  });
}

export const mediaPicker: MediaPicker = {
  async pickPicture(source) {
    // After a slow permission prompt the browser would open no chooser and never say so; the next press opens it.
    if (navigator.userActivation?.isActive === false) return undefined;
    const file = await chooseFile(source === 'camera');
    return file && toPicture(file);
  },
  findLostPicture: async () => undefined,
};
