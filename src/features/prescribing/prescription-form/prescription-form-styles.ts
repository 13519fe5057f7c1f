import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const prescriptionFormStyles = ombrixStyleFactory((theme) => ({
  container: { flexGrow: 1 },
  title: { alignSelf: 'center', marginBottom: theme.DEFAULT_PADDING },
  spinner: { alignItems: 'center', padding: theme.DEFAULT_PADDING / 2 },
  notice: { textAlign: 'center', fontSize: theme.FONT_SIZE_SMALL, marginTop: theme.DEFAULT_PADDING },
  buttons: { marginTop: theme.DEFAULT_PADDING },
}));
