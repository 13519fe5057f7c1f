import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { FILL } from '#/framework/theme/style';

const BADGE_SIZE = 60;

export const pharmacySearchMapStyles = ombrixStyleFactory((theme) => {
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: { flex: 1, overflow: 'hidden', backgroundColor: theme.GREY01_COLOR },
    map: FILL,
    marker: {
      width: BADGE_SIZE,
      height: BADGE_SIZE,
      borderRadius: BADGE_SIZE / 2,
      borderWidth: 2,
      borderColor: theme.MAIN_COLOR,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: ground,
    },
    markerActive: { backgroundColor: theme.MAIN_COLOR },
    markerIcon: { fontSize: theme.ICON_SIZE_XMEDIUM, color: theme.MAIN_COLOR },
    markerIconActive: { color: ground },
    spinner: { ...FILL, alignItems: 'center', justifyContent: 'center' },
  };
});
