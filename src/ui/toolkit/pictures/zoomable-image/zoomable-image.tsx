import type { ReactNode } from 'react';
import { type GestureResponderEvent, Image, type ImageResizeMode } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import { ZoomableImageModal } from '#/ui/toolkit/dialogs/zoomable-image-modal/zoomable-image-modal';

export interface ZoomableImageProps extends BaseProps {
  source: { uri: string };
  /** Shown large in place of the source. */
  previewURI?: string;
  resizeMode?: ImageResizeMode;
  zoomable?: boolean;
  /** What screen readers call the picture. */
  fileName?: string;
}

const FILL = { width: '100%', height: '100%' } as const;

/** A small picture that fills the screen when it is pressed. */
export const ZoomableImage = componentFactory(
  'ZoomableImage',
  ({ Parent }) =>
    class ZoomableImage extends Parent {
      declare readonly props: ZoomableImageProps;

      showPreview(event?: GestureResponderEvent): void {
        const { source, previewURI = source.uri, zoomable, fileName } = this.props;
        event?.stopPropagation?.();
        this.triggerAnalyticsEvent({ action: 'selected', actionTarget: 'attachment', targetType: 'attachment' });
        this.getApp().pushModal(<ZoomableImageModal uri={previewURI} zoomable={zoomable} fileName={fileName} />);
      }

      override render(): ReactNode {
        const { source, resizeMode = 'cover', fileName, style, testID } = this.props;
        return (
          <Touchable aria-label={fileName} activeOpacity={0.7} style={style} testID={testID} onPress={this.showPreview}>
            <Image source={source} resizeMode={resizeMode} style={FILL} />
          </Touchable>
        );
      }
    },
);
