import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { enrollmentBasePageStyles } from './enrollment-base-page';

export const summaryBasePageStyles = ombrixStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Ends behind the middle of the picture, so that the card's lines stand on the plain ground.
  const bandHeight = 2 * padding + padding / 3 + theme.DEFAULT_AVATAR_SIZE_MEDIUM / 2;
  return {
    pageStyle: { justifyContent: 'flex-start', backgroundColor: 'transparent' },
    pageTopBackgroundImgContainer: { position: 'absolute', top: 0, left: 0, right: 0, height: bandHeight },
    pageTopBackgroundImg: { width: '100%', height: '100%', backgroundColor: theme.MAIN_COLOR },
    headerContainer: { paddingTop: 2 * padding, paddingHorizontal: padding, paddingBottom: 0.75 * padding },
    infoBlock: { paddingHorizontal: padding, paddingBottom: padding },

    linksContainer: { flexGrow: 0, borderTopWidth: 1, borderBottomWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
    linkSpacer: { backgroundColor: theme.DEFAULT_BORDER_COLOR },
    summaryLinkInternalContainer: {
      justifyContent: 'flex-start',
      minHeight: theme.DEFAULT_FIELD_HEIGHT,
      paddingLeft: padding,
      paddingRight: 2 * padding,
      borderWidth: 0,
      borderRadius: 0,
    },
    linkIconContainer: { marginRight: padding / 2 },
    chevronIconContainer: { position: 'absolute', right: padding / 2 },
    buttonsContainer: { marginTop: 'auto' },
  };
}, enrollmentBasePageStyles);
