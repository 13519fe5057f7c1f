import { screen } from '@testing-library/react-native';
import { getMediaAsset } from '#/core/assets';
import { Theme } from '#/core/theme/theme';
import { renderComponent } from '#/testing/render';
import { AuthPageHeader } from './auth-page-header';

const [LOGO, SILHOUETTE_LOGO] = ['https://example.org/logo.png', 'https://example.org/silhouette.png'];

test.each([
  ['both logos', { LOGO, SILHOUETTE_LOGO }, SILHOUETTE_LOGO],
  ['a plain logo', { LOGO }, LOGO],
  ['no logo', {}, getMediaAsset('practice-logo-white', true)],
])('a branding with %s', (_name, branding, uri) => {
  const theme = new Theme({ VERSION: 2, ...branding });
  const { rerender } = renderComponent(<AuthPageHeader pageTitle="Welcome" />, { context: { theme } });
  expect(screen.getByTestId('logo').props.source).toEqual({ uri });
  expect(screen.queryByText('Welcome')).toBeNull();

  rerender(<AuthPageHeader pageTitle="Welcome" forceMobileDescription />);
  expect(screen.getByText('Welcome')).toBeTruthy();
});
