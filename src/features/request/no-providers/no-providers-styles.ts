import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const noProvidersStyles = ombrixStyleFactory((theme) => ({
  MESSAGE_RULES: { 'html,body,> *': { textAlign: 'center', alignItems: 'center', justifyContent: 'center' } },
  container: { flexGrow: 1, alignItems: 'stretch', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
  icon: { fontSize: theme.FONT_SIZE_EPIC, color: theme.MAIN_COLOR, textAlign: 'center' },
  heading: {
    marginVertical: theme.DEFAULT_PADDING,
    fontSize: theme.FONT_SIZE_LARGE,
    color: theme.GREY04_COLOR,
    textAlign: 'center',
  },
}));
