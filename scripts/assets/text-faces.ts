export const OPEN_SANS_FOLDER = 'node_modules/@expo-google-fonts/open-sans';

const fileOf = (face: string) => `${OPEN_SANS_FOLDER}/${face}/OpenSans_${face}.ttf`;

/** The font file of each text family of the theme. */
export const TEXT_FACES = {
  'OpenSans-Light': fileOf('300Light'),
  'OpenSans-Regular': fileOf('400Regular'),
  'OpenSans-Semibold': fileOf('600SemiBold'),
  'OpenSans-Italic': fileOf('400Regular_Italic'),
};
