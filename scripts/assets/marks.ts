/*
 * Draws small marks for payment cards and file types, keyed by their image names. Two builders fix
 * the layout, and the tables choose only colour, icon and text. The asset build merges both tables
 * with the logos and illustrations, so a key must be unique among them all: a later picture would
 * replace an earlier one.
 */
import { box, drawing, label, MIST, symbol, WHITE } from './drawing';
import { shape } from './shapes';

/** A card with the brand's name in plain letters: the brands' own emblems need a licence. */
function card(fill: string, size: number, first: string, second?: string) {
  // One line at size 14 has its baseline at 15 + 5.04 = 20.04, which sets the capitals about the
  // card's middle at 15. Two lines at size 10 stand at 13.5 and 25.
  const name = second
    ? [label(first, 24, 13.5, size, WHITE), label(second, 24, 15 + size, size, WHITE)]
    : [label(first, 24, 15 + size * 0.36, size, WHITE)];
  return drawing(48, 30, [box(0, 0, 48, 30, 4, fill), ...name]);
}

export const CARD_MARKS = {
  'images/visa': card('#1f3a8a', 14, 'VISA'),
  'images/mastercard': card('#b93a1e', 10, 'Master', 'card'),
  'images/american-express': card('#1769b0', 12.5, 'AMEX'),
  'images/discover': card('#ad5408', 9.5, 'Discover'),
  'images/diners-club': card('#27567a', 10, 'Diners', 'Club'),
  'images/jcb': card('#1d7a4a', 14, 'JCB'),
};

function file(fill: string, icon: string, caption: string) {
  const sheet = [
    `<path d="M15 3H39L53 17V57A4 4 0 0 1 49 61H15A4 4 0 0 1 11 57V7A4 4 0 0 1 15 3Z" fill="${MIST}"/>`,
    '<path d="M39 3L53 17H43A4 4 0 0 1 39 13Z" fill="#b9c4cc"/>',
  ];
  // The band runs from 6 to 58, wider than the sheet from 11 to 53, and is painted after it to lie
  // on top. The icon, 23 high from 16, ends at 39, just above the band at 41.
  const band = [box(6, 41, 52, 15, 3, fill), label(caption, 32, 52.5, 11, WHITE)];
  return drawing(64, 64, [...sheet, symbol(shape(icon), 20, 16, 23, fill), ...band], 2);
}

const picture = (caption: string) => file('#0b7285', 'image-outline', caption);
const film = (caption: string) => file('#7a4bb0', 'play-circle-outline', caption);

export const FILE_MARKS = {
  'images/icons/file-type-avi': film('AVI'),
  'images/icons/file-type-default': file('#5a6975', 'paperclip', 'FILE'),
  'images/icons/file-type-doc': file('#2868b8', 'text', 'DOC'),
  'images/icons/file-type-image': picture('IMG'),
  'images/icons/file-type-jpg': picture('JPG'),
  'images/icons/file-type-mp3': file('#b4436c', 'music-note', 'MP3'),
  'images/icons/file-type-mp4': film('MP4'),
  'images/icons/file-type-pdf': file('#c22f3a', 'text', 'PDF'),
  'images/icons/file-type-png': picture('PNG'),
  'images/icons/file-type-ppt': file('#b8480f', 'chart-pie', 'PPT'),
  'images/icons/file-type-svg': file('#4c56b8', 'vector-curve', 'SVG'),
  'images/icons/file-type-txt': file('#42515c', 'text', 'TXT'),
  'images/icons/file-type-xls': file('#1d7a4a', 'table', 'XLS'),
  'images/icons/file-type-zip': file('#9a5b00', 'archive-outline', 'ZIP'),
};
