import { ombrixStyleFactory } from '#/core/theme/style-factory';

const SIDE_MARGINS = 40;
const SHORT_SCREEN_HEIGHT = 568;

export const logoStyles = ombrixStyleFactory((theme) => {
  const scale = Math.min(1, theme.APP_WIDTH / (theme.LOGO_WIDTH + SIDE_MARGINS));
  return {
    LOGO: theme.LOGO,
    container: {
      height: theme.APP_HEIGHT > SHORT_SCREEN_HEIGHT ? 172 : 150,
      alignItems: 'center',
      justifyContent: 'center',
    },
    image: { width: theme.LOGO_WIDTH * scale, height: theme.LOGO_HEIGHT * scale },
  };
});
