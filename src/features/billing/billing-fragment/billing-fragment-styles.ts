import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const billingFragmentStyles = ombrixStyleFactory((theme) => ({
  spinner: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },

  outcome: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
  charged: { fontSize: theme.FONT_SIZE_HUGE, color: theme.MAIN_COLOR, textAlign: 'center' },
  reasonTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_MEDIUM, textAlign: 'center' },
  reason: { fontSize: theme.FONT_SIZE_MEDIUM, textAlign: 'center', marginTop: theme.DEFAULT_PADDING / 2 },

  warning: { alignItems: 'center', padding: theme.DEFAULT_PADDING / 2 },
  warningIcon: { color: theme.ERROR_COLOR, fontSize: theme.FONT_SIZE_HUGE },
  warningText: { fontSize: theme.FONT_SIZE_XSMALL, textAlign: 'center', marginTop: theme.DEFAULT_PADDING / 4 },

  band: { backgroundColor: theme.MAIN_COLOR, paddingTop: theme.DEFAULT_PADDING / 2 },
  bandText: { color: theme.textColor(theme.MAIN_COLOR), fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },
}));
