import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const visitAttendeesFragmentStyles = ombrixStyleFactory((theme) => ({
  headerText: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_MEDIUM, marginTop: theme.DEFAULT_PADDING },
  participantRow: { fontSize: theme.FONT_SIZE_XSMALL, marginTop: theme.DEFAULT_PADDING / 4 },
}));
