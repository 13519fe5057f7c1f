import { replaceFacility } from '#/phone/facility';
import { webContent } from '#/phone/screen/web-content';
import { renderComponent } from '#/testing/render';
import { HelpFragment } from './help-fragment';

test("help leads to support, until the practice's own text replaces it", async () => {
  let page = '';
  replaceFacility(webContent, {
    View: ({ html }) => {
      page = html.slice(html.indexOf('<body'));
      return null;
    },
  });
  const addresses = () => [...page.matchAll(/<a [^>]*href="([^"]*)"/g)].map(([, address]) => address);

  const { updateStore } = renderComponent(<HelpFragment />);
  expect(addresses()).toEqual([
    'https://practice.test/support/?ticket=1',
    'tel:8005550100',
    'https://practice.test/support/',
  ]);

  const value = '<md-button href="!!TICKET_URL!!" style="color:hotpink">Write to us</md-button>';
  await updateStore({
    data: {
      practices: [{ id: 1 }],
      verbiages: [{ owner_type: 'Practice', owner_id: 1, name: 'help', value }],
      session: { currentPracticeID: 1 },
    },
  });
  expect(addresses()).toEqual(['https://practice.test/support/?ticket=1']);
  expect(page).not.toContain('hotpink');
});
