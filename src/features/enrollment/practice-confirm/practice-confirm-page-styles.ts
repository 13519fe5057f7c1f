import { ombrixStyleFactory } from '#/core/theme/style-factory';

const CENTRED = { alignItems: 'center', justifyContent: 'center' } as const;

export const practiceConfirmPageStyles = ombrixStyleFactory((theme) => ({
  logoArea: { ...CENTRED, height: 172, marginVertical: theme.DEFAULT_PADDING },
  logo: { width: 300, height: 180 },
  logoSpinner: { ...CENTRED, position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
}));
