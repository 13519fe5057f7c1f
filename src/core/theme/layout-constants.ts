import { Dimensions, Easing, PixelRatio, Platform } from 'react-native';
import { safeArea } from '#/phone/screen/safe-area';

export interface ScreenInfo {
  width: number;
  height: number;
  physicalWidth: number;
  physicalHeight: number;
  /** The size of one device pixel in layout units. */
  pixelRatio: number;
}

const TABLET_AREA = 576_000;
const NARROWEST_PHONE = 320;
const NOTCHED_PHONE_HEIGHT = 812;
const PADDING = 24;

export function getScreenInfo(): ScreenInfo {
  const { width, height } = Dimensions.get('window');
  const scale = PixelRatio.get();
  return { width, height, physicalWidth: width * scale, physicalHeight: height * scale, pixelRatio: 1 / scale };
}

/** The value when it is a usable size, which zero is not. */
export function sizeOr(value: unknown, fallback: number): number {
  const size = Number(value);
  return Number.isFinite(size) && size > 0 ? size : fallback;
}

/** Sizes, spacing and motion for the window as it is now. */
export function getLayoutConstants(branding: Readonly<Record<string, unknown>>) {
  const screen = getScreenInfo();
  const width = sizeOr(branding.APP_WIDTH, screen.width);
  const insets = safeArea.getInsets();
  const height = sizeOr(branding.APP_HEIGHT, screen.height - insets.top - insets.bottom);
  const isTablet = width * height >= TABLET_AREA;
  const hasLargeLetters = width / PixelRatio.getFontScale() < NARROWEST_PHONE;
  const isNotched = Platform.OS === 'ios' && !isTablet && screen.height >= NOTCHED_PHONE_HEIGHT;
  const topPadding = isNotched ? 30 : 0;
  const headerHeight = sizeOr(branding.DEFAULT_HEADER_BAR_HEIGHT, 64) + topPadding;

  return {
    IS_MOBILE: true,
    IS_TABLET: isTablet,
    /** A line holds less text than on the narrowest phone with ordinary letters. */
    HAS_LARGE_LETTERS: hasLargeLetters,
    /** How many lines a detail in a row may take, such as the type of a visit. */
    DETAIL_LINES: hasLargeLetters ? 4 : 1,
    /** What a name keeps of its row in large letters. Whatever has no room beside it wraps. */
    MIN_TEXT_WIDTH: width / 2,
    IPHONE_X: isNotched,
    ONE_PIXEL: screen.pixelRatio,
    APP_WIDTH: width,
    APP_HEIGHT: height,
    APP_WIDTH_HEIGHT_RATIO: height / width,
    SCREEN_WIDTH: width,
    SCREEN_HEIGHT: height,
    FULL_PAGE_HEIGHT: height,
    DEFAULT_PAGE_WIDTH: width,
    DEFAULT_FULL_PAGE_WIDTH: width,
    DEFAULT_SIDE_BAR_WIDTH: width,
    DEFAULT_PAGE_HEIGHT: height - headerHeight,
    DEFAULT_TOP_PADDING: topPadding,
    DEFAULT_SCREEN_CORNER_RADIUS: isNotched ? 39 : 0,
    DEFAULT_HEADER_BAR_HEIGHT: headerHeight,
    DEFAULT_FULL_HEADER_HEIGHT: headerHeight,
    DEFAULT_TAB_BAR_WIDTH: 0,
    SCROLLBAR_WIDTH: 0,
    MAIN_COLUMN_WIDTH: 860,
    MAIN_COLUMN_NARROW_WIDTH: 645,
    MAX_DIALOG_CONTENT_HEIGHT: Math.round(height * 0.6),
    TOOLTIP_MAX_WIDTH: Math.min(300, width - 2 * PADDING),
    ORPHANED_FIELD_CONSTRAINT_PADDING: '27.6536312849162%' as const,

    DEFAULT_LOGO_WIDTH: 172,
    DEFAULT_LOGO_HEIGHT: 56,
    LOGO_WIDTH: 172,
    LOGO_HEIGHT: 56,

    DEFAULT_PADDING: PADDING,
    DEFAULT_TABLET_PADDING: isTablet ? 8 * PADDING : PADDING,
    DEFAULT_MODAL_PADDING: 0.75 * PADDING,
    DEFAULT_FIELD_PADDING: 24,
    DEFAULT_FIELD_SPACING: 1,
    DEFAULT_INPUT_HEIGHT: 56,
    DEFAULT_FIELD_HEIGHT: 56,
    DEFAULT_BUTTON_HEIGHT: 48,
    DEFAULT_BUTTON_WIDTH: 130,
    DEFAULT_TOAST_HEIGHT: 56,
    DEFAULT_ICON_BUTTON_RADIUS: 50,
    DEFAULT_UNIT_SIZE: 4,
    DEFAULT_BORDER_RADIUS: 4,
    DEFAULT_BORDER_WIDTH: 1,
    DEFAULT_ROW_HEIGHT: isTablet ? 120 : 90,
    DEFAULT_BG_GRADIENT_HEIGHT: 175,
    DEFAULT_PROGRESS_STEPS_HEIGHT: 34,
    DEFAULT_NAVIGATION_BAR_SIZE: 76,
    DEFAULT_FILTERBAR_HEIGHT: 98,
    DEFAULT_HIT_SLOP: 10,
    ACTION_BUTTON_SIZE: 56,
    DRAWER_ZINDEX: 100,

    DEFAULT_AVATAR_SIZE_LARGE: 128,
    DEFAULT_AVATAR_SIZE_MEDIUM: 90,
    DEFAULT_AVATAR_SIZE_SMALL: 48,
    DEFAULT_AVATAR_SIZE_TINY: 25.6,
    THUMB_SIZE: 50,
    THUMB_RADIUS: 25,

    DEFAULT_ICON_SIZE: 30,
    ICON_SIZE_XXSMALL: 10,
    ICON_SIZE_XSMALL: 15,
    ICON_SIZE_SMALL: 22,
    ICON_SIZE_MEDIUM: 25,
    ICON_SIZE_XMEDIUM: 32,
    ICON_SIZE_LARGE: 40,
    ICON_SIZE_XLARGE: 120,
    ICON_SIZE_XXLARGE: 180,
    ICON_SIZE_XXXLARGE: 200,
    PAGE_ICON_SIZE: 0.35 * width,

    DEFAULT_ACTIVE_OPACITY: 0.4,
    DEFAULT_HOVER_OPACITY: 0.04,
    DEFAULT_ANIMATION_DURATION: 300,
    DEFAULT_ANIMATION_EASING: Easing.out(Easing.quad),
  };
}
