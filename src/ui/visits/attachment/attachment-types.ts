import { hasMediaAsset, type MediaAssetName } from '#/core/assets';
import type { AttachmentRecord } from '#/core/records/attachment';
import { getFilenameExtension } from '#/core/utils/file-names';

const EXTENSIONS_OF_TYPE = {
  image: ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'webm', 'tiff'],
  avi: ['avi'],
  doc: ['doc', 'docx'],
  mp3: ['mp3'],
  mp4: ['mp4', 'mov'],
  pdf: ['pdf'],
  ppt: ['ppt', 'pptx'],
  svg: ['svg'],
  txt: ['txt'],
  xls: ['xls', 'xlsx', 'csv'],
  zip: ['zip'],
};

export const getAttachmentFileName = ({ name, filename, fileName }: AttachmentRecord) => name || filename || fileName;

/** "image", the name of a file icon, or "default". */
export function attachmentType(attachment: AttachmentRecord): string {
  const extension = getFilenameExtension(getAttachmentFileName(attachment)) || getFilenameExtension(attachment.uri);
  const match = Object.entries(EXTENSIONS_OF_TYPE).find(([, known]) => known.includes(extension.toLowerCase()));
  return match?.[0] ?? 'default';
}

export function iconAssetForType(type: string): MediaAssetName {
  const name = `images/icons/file-type-${type}`;
  return hasMediaAsset(name) ? name : 'images/icons/file-type-default';
}
