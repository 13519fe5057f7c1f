import type { ReactNode } from 'react';
import { ActivityIndicator } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import type { StyleValue } from '#/framework/theme/style';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { loadingSpinnerStyles } from './loading-spinner-styles';

export interface LoadingSpinnerProps extends BaseProps {
  /** "default", "contrast" or "inverse"; any other leaves the colour to the platform. */
  theme: string;
  size?: 'tiny' | 'small' | 'large';
  /** Wins over the theme. */
  color?: string;
  spinnerStyle?: StyleValue;
  containerStyle?: StyleValue;
  /** Shown under the spinner. */
  message?: string | null;
}

export const LoadingSpinner = componentFactory(
  'LoadingSpinner',
  ({ Parent }) =>
    class LoadingSpinner extends Parent {
      declare readonly props: LoadingSpinnerProps;
      static defaultProps = { theme: 'default' } satisfies Partial<LoadingSpinnerProps>;
      override styleSheet = loadingSpinnerStyles;

      getColor(): string | undefined {
        const { color, theme } = this.props;
        if (color) return color;
        if (!theme || theme === 'default') return this.styleProp('MAIN_COLOR');
        if (theme === 'contrast') return this.styleProp('SPINNER_CONTRAST_COLOR');
        return theme === 'inverse' ? this.styleProp('SPINNER_INVERSE_CONTRAST_COLOR') : undefined;
      }

      override render(): ReactNode {
        const { size, spinnerStyle, containerStyle, message, testID } = this.props;
        return (
          <ContainerView style={this.style('containerStyle', containerStyle)} testID={testID}>
            <ActivityIndicator
              aria-label={message || this.langTerm('loading')}
              size={size === 'large' ? 'large' : 'small'}
              color={this.getColor()}
              style={this.style(spinnerStyle)}
            />
            {message ? <AdvancedText style={this.style('spinnerMessageStyle')}>{message}</AdvancedText> : null}
          </ContainerView>
        );
      }
    },
);
