import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { pageHeaderStyles } from '#/ui/toolkit/layout/page-header/page-header-styles';

const COLUMN = { flexDirection: 'column', alignItems: 'stretch', justifyContent: 'flex-start' } as const;
const CENTRED = { alignItems: 'center', justifyContent: 'center' } as const;
const GROWING = { flexGrow: 1, flexShrink: 0 } as const;

// Spelt side by side, so that a sheet built on this one can override a single side.
const padding = (top: number, side: number, bottom: number) => ({
  paddingTop: top,
  paddingRight: side,
  paddingBottom: bottom,
  paddingLeft: side,
});
const NO_MARGIN = { marginTop: 0, marginRight: 0, marginBottom: 0, marginLeft: 0 };

/** The common sheet of pages and modals. */
export const slateStyles = ombrixStyleFactory((theme, pageHeader) => {
  const space = theme.DEFAULT_PADDING;
  return {
    BUTTON_SPACING: space / 2,
    BUTTON_LINK_SPACING: Math.floor(space * 0.3333),

    masterContainer: COLUMN,
    container: { ...COLUMN, ...CENTRED, overflow: 'hidden' },
    deviceSidePadding: {
      tablet: { paddingLeft: theme.DEFAULT_TABLET_PADDING, paddingRight: theme.DEFAULT_TABLET_PADDING },
    },
    pageContainer: { ...COLUMN, ...GROWING, justifyContent: 'space-between' },
    pageRootContainer: { ...COLUMN, ...GROWING },
    pageSecondaryDescriptionText: padding(space, space, 0),
    formCenter: {},
    iconButtonPadding: padding(space, space, space),
    filler: { flex: 1, overflow: 'hidden' },
    center: CENTRED,
    spaceBetween: { justifyContent: 'space-between' },
    zeroPadding: padding(0, 0, 0),
    zeroMargin: NO_MARGIN,
    defaultPadding: padding(space, space, space),
    defaultPaddingTB: { paddingTop: space, paddingBottom: space },
    defaultPaddingLR: { paddingLeft: space, paddingRight: space },
    orphanInputField: padding(space, space, 0),
    question: { marginTop: 100 },
    headLine: { textAlign: 'center', fontSize: theme.FONT_SIZE_MEDIUM },
    headline2: { ...theme.FONT_REGULAR, textAlign: 'center', fontSize: theme.FONT_SIZE_XMEDIUM },
    sectionHeaderContainer: { ...COLUMN, ...CENTRED, paddingTop: space, paddingBottom: space },
    sectionHeaderText: { textAlign: 'center', fontSize: theme.FONT_SIZE_XMEDIUM },
    sectionSubHeaderText: { textAlign: 'center', fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    listRowContainer: { ...padding(15, space, 15), height: theme.DEFAULT_ROW_HEIGHT },
    listRowName: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL },
    listRowAddress: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    listRowSeparator: { alignSelf: 'stretch', height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    customPageVerbiage: { ...pageHeader.pageDescriptionText, ...padding(0, 0, 0), ...NO_MARGIN },
  };
}, pageHeaderStyles);
