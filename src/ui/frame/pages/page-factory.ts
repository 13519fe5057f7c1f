import { BasePages } from '../base-pages/base-pages';
import { createPageFactory } from './create-page-factory';

/** Declares a page and registers its routes. Its classes are made when it is first shown. See docs/pages.md. */
export const pageFactory = createPageFactory(BasePages);
