import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { slateStyles } from '#/ui/toolkit/layout/slate/slate-styles';

const FILL_WITHOUT_SCROLLING = {
  overflow: 'hidden',
  flexGrow: 1,
  flexShrink: 1,
  flexBasis: 0,
  minWidth: 0,
  minHeight: 0,
} as const;

/** Spread into the sheet of a page that fills the screen; it goes with the property `disableSceneScrolling`. */
export const FULL_PAGE_NO_SCROLLING = {
  pageContainer: FILL_WITHOUT_SCROLLING,
  pageStyle: FILL_WITHOUT_SCROLLING,
  mainContextRoot: FILL_WITHOUT_SCROLLING,
};

export const basePageStyles = ombrixStyleFactory(
  (theme) => ({
    pageStyle: {},
    mainContextRoot: {
      flexGrow: 1,
      flexShrink: 0,
      flexDirection: 'column',
      alignItems: 'stretch',
      justifyContent: 'flex-start',
    },
    pageButtonsContextRoot: { flexGrow: 0, flexShrink: 0 },
    waitingForm: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      left: 0,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(255,255,255,0.5)',
    },
    informationTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL },
    informationSmallDescription: { fontSize: theme.FONT_SIZE_XSMALL },
    informationSmallValue: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR, marginLeft: 5 },
    informationLarge: { fontSize: theme.FONT_SIZE_MEDIUM },
    informationLargeDescription: { fontSize: theme.FONT_SIZE_MEDIUM },
    informationLargeValue: { fontSize: theme.FONT_SIZE_MEDIUM, color: theme.MAIN_COLOR },
  }),
  slateStyles,
);
