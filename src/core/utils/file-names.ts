/**
 * Gets the extension of a file name and finds the MIME type for an extension. The extension comes
 * without its dot and in its own case, which is the form the lookup takes. An extension outside
 * the table gives undefined, not a general type.
 */
const MIME_TYPES = new Map(
  Object.entries({
    bmp: 'image/bmp',
    csv: 'text/csv',
    doc: 'application/msword',
    docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    gif: 'image/gif',
    heic: 'image/heic',
    jpeg: 'image/jpeg',
    jpg: 'image/jpeg',
    mov: 'video/quicktime',
    mp3: 'audio/mpeg',
    mp4: 'video/mp4',
    pdf: 'application/pdf',
    png: 'image/png',
    rtf: 'application/rtf',
    tif: 'image/tiff',
    tiff: 'image/tiff',
    txt: 'text/plain',
    webp: 'image/webp',
    xls: 'application/vnd.ms-excel',
    xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    zip: 'application/zip',
  }),
);

/** The text after the last dot of a file name or path; empty when the name has none. */
export function getFilenameExtension(fileName: string | null | undefined): string {
  // Neither a dot nor a slash may follow the dot: "a.tar.gz" gives "gz", and "v1.2/readme" gives
  // an empty text.
  return /\.([^./\\]+)$/.exec(fileName ?? '')?.[1] ?? '';
}

export function getMimeTypeFromFileExtension(extension: string | null | undefined): string | undefined {
  // A Map finds no inherited members, so an extension such as "constructor" gives undefined.
  return MIME_TYPES.get(extension?.toLowerCase() ?? '');
}
