import { ombrixStyleFactory } from '#/core/theme/style-factory';

export const noPharmacyViewStyles = ombrixStyleFactory((theme) => ({
  row: { minHeight: theme.DEFAULT_ROW_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  message: { fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center' },
}));
