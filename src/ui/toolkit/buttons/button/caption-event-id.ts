/** "Save & Exit" gives "saveExit". Only unaccented Latin letters, digits and the underscore count as letters. */
export function captionToEventID(caption: string): string {
  return caption
    .toLowerCase()
    .replace(/^\W+|\W+$/g, '')
    .replace(/\W+(\w)/g, (_gap, letter: string) => letter.toUpperCase());
}
