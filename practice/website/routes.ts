/*
 * Answers the website's GET requests with HTML that toHTML makes from a Page. Most addresses map
 * straight to a fixed page, while the support page depends on the query, and the two document
 * routes look up a practice in the platform's data. All end in one helper that sets the content
 * type and sends.
 */
import type { FastifyReply } from 'fastify';
import type { Area, Platform } from '../area';
import { inputOf } from '../http/input';
import { type Page, toHTML } from './html-page';
import * as pages from './pages';

const FIXED_PAGES: Record<string, Page> = {
  '/about': pages.ABOUT,
  '/about/consent': pages.CONSENT,
  '/terms': pages.TERMS,
  '/privacy': pages.PRIVACY,
  '/support/support/tickets/new': pages.TICKET,
  '/support/camera': pages.CAMERA_HELP,
  '/marketing-materials-resources': pages.PATIENT_MATERIALS,
  '/ombrix-customer-referral-page/': pages.REFERRAL,
};

/**
 * Not tied to the start, so it fits a whole URL given to the viewer as well as a bare path. The
 * segment after master is the handle: /documents/x/practice-terms/master/willow/terms.md?a=1
 * yields willow.
 */
const TERMS_DOCUMENT = /\/documents\/[^/]+\/practice-terms\/master\/([^/]+)\/terms\.md(\?|$)/;

const show = (reply: FastifyReply, page: Page) => reply.type('text/html; charset=utf-8').send(toHTML(page));

/** The address only names the document: nothing is fetched from it. */
function showDocument({ data }: Platform, reply: FastifyReply, address: string) {
  const practice = data.practiceByHandle(TERMS_DOCUMENT.exec(address)?.[1] ?? '');
  // The status is set before show runs, because show sends the reply.
  return practice ? show(reply, pages.practiceTerms(practice)) : show(reply.code(404), pages.NO_SUCH_DOCUMENT);
}

/** The web pages that the app's links open. They are open to all. */
export const websiteArea: Area = {
  routes(server, platform) {
    for (const [path, page] of Object.entries(FIXED_PAGES)) server.get(path, (_request, reply) => show(reply, page));

    server.get('/support', (request, reply) =>
      show(reply, inputOf(request).has('ticket') ? pages.TICKET : pages.KNOWLEDGE_BASE),
    );
    server.get('/viewer', (request, reply) => showDocument(platform, reply, inputOf(request).text('url')));
    server.get('/documents/*', (request, reply) => showDocument(platform, reply, request.url));
  },
};
