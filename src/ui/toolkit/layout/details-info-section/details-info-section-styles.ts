import { ombrixStyleFactory } from '#/core/theme/style-factory';

const EDIT_CONTAINER_WIDTH = 50;

export const detailsInfoSectionStyles = ombrixStyleFactory((theme) => ({
  EDIT_CONTAINER_WIDTH,
  section: {
    flexDirection: 'row',
    paddingTop: 8,
    paddingBottom: 8,
    borderBottomWidth: 1,
    borderBottomColor: theme.DEFAULT_BORDER_COLOR,
  },
  sectionContainer: { flex: 1, alignItems: 'stretch' },
  sectionHeader: {
    fontSize: theme.FONT_SIZE_TINY,
    color: theme.MAIN_COLOR,
    paddingLeft: theme.DEFAULT_PADDING,
    marginBottom: 5,
  },
  sectionContent: { alignItems: 'stretch', paddingLeft: theme.DEFAULT_PADDING, paddingRight: theme.DEFAULT_PADDING },
  sectionEditIconContainer: { width: EDIT_CONTAINER_WIDTH, alignItems: 'center', justifyContent: 'center' },
  sectionEditIcon: { color: theme.MAIN_COLOR },
}));
