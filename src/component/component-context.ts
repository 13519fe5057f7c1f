import type { Theme } from '#/core/theme/theme';
import type { Style } from '#/framework/theme/style';
import type { StyleRequest } from '#/framework/theme/style-sheet-builder';
import type { Locale } from '#/locales/terms';
import type { DataStore } from '#/store/data-store';
import type { FieldHandle } from '#/ui/fields/field/field-props';
import type { ParentForm } from '#/ui/fields/form/form-member';
import type { PaperContext } from '#/ui/toolkit/overlays/paper/paper-props';
import type { ApplicationServices } from './application-services';
import type { ModalContext } from './modal-context';
import type { NavigatorServices } from './navigation-services';

/** An ancestor that may restyle the named entries of the components inside it. */
export interface StyleParent {
  childStyleHelper?(component: object, request: StyleRequest): Style | null | undefined;
}

/** What components may ask of the page or modal around them. Add a member here when a component needs one. */
export interface PageServices extends StyleParent {
  getComponentID(): string;
  /** True once another page has taken this one's place. A modal lacks it. */
  hasBeenLeft?(): boolean;
  /** A modal lacks it. */
  hasHeaderBar?(): boolean;
}

/** What components may ask of the side bar around them. */
export interface SideBarServices extends StyleParent {
  getComponentID(): string;
}

/** Everything that ancestors offer through `provideContext`. A new entry is declared here. */
export interface ComponentContext {
  theme?: Theme;
  store?: DataStore;
  application?: ApplicationServices;
  locale?: Locale | null;
  modalContext?: ModalContext;
  /** The nearest `Overlay`. */
  _qvPaperContext?: PaperContext;
  /** Set inside a modal layer, where a modal needs no layer of its own. */
  inModalLayer?: boolean;
  navigator?: NavigatorServices;
  page?: PageServices;
  sidebar?: SideBarServices;
  parentForm?: ParentForm;
  parentField?: FieldHandle;
  currentMasterLayoutContext?: 'page' | 'modal';
}
