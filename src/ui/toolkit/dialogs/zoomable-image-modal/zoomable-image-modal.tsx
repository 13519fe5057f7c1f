import type { ReactNode } from 'react';
import type { ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import { PhotoView } from '#/ui/toolkit/pictures/photo-view/photo-view';
import { zoomableImageModalStyles } from './zoomable-image-modal-styles';

export interface ZoomableImageModalProps extends GenericModalProps {
  uri: string;
  /** True unless given. */
  zoomable?: boolean;
  /** What screen readers call the picture. */
  fileName?: string;
}

const MAXIMUM_ZOOM = 5;

/** Leaves "%" alone, so that a location which is encoded already stays as it is. */
const toEncodedURI = (uri: string) => uri.replace(/[^%]+/g, encodeURI);

/** A picture that fills the screen. */
export const ZoomableImageModal = componentFactory(
  'ZoomableImageModal',
  ({ Parent }) =>
    class ZoomableImageModal extends Parent {
      declare readonly props: ZoomableImageModalProps;
      static defaultProps: Partial<Omit<GenericModalProps, 'children'>> = {
        hasBorder: false,
        calculateParentContainerStyle: () => ({ justifyContent: 'flex-start', alignItems: 'stretch' }),
      };
      override styleSheet = zoomableImageModalStyles;

      override getDialogAttributes(): ViewProps {
        return { role: 'dialog', 'aria-label': this.props.fileName ?? this.langTerm('attachment') };
      }

      override getButtons(): DialogButtons {
        return [
          {
            caption: this.langTerm('close'),
            testID: 'zoomableImageModalClose',
            onPress: (press) => this.resolve(undefined, 1, press),
          },
        ];
      }

      override renderTitleBar(): ReactNode {
        return null;
      }

      override renderContent(): ReactNode {
        const { uri, zoomable, fileName } = this.props;
        return (
          <PhotoView
            uri={toEncodedURI(uri)}
            maximumScale={zoomable === false ? 1 : MAXIMUM_ZOOM}
            label={fileName}
            style={this.style('photoView')}
          />
        );
      }
    },
  GenericModal,
);
