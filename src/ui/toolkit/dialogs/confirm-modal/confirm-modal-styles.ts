import { ombrixStyleFactory } from '#/core/theme/style-factory';
import { alertModalStyles } from '../alert-modal/alert-modal-styles';

export const confirmModalStyles = ombrixStyleFactory(() => ({}), alertModalStyles);
