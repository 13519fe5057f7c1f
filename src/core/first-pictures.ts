import media from '../../assets/first-media.json';

// Apart from the other packaged pictures, so that the sign-in page doesn't wait for those.

/** The address of the picture that stands for a person without one of their own. */
export const DEFAULT_THUMB: string = media.emptyPortrait;
export const DEFAULT_LOGO = { uri: media.images['practice-logo-white'].uri };
export const GRADIENT_BACKGROUND = { uri: media.images['gradient-bg'].uri };
