import { buildContactMessage } from './contact-message';

const practice = { name: 'Ash Clinic', office: '555-0110' };

test.each([
  ['https://ash.example.test/?a=1&b="2"', ['tel:555-0110', 'https://ash.example.test/?a=1&amp;b=&quot;2&quot;']],
  ['javascript:alert(1)', ['tel:555-0110']],
  ['intent://ash.example.test', ['tel:555-0110']],
  [undefined, ['tel:555-0110']],
])('the plan address %s leaves the links %j', (address, links) => {
  const message = buildContactMessage('en_US', practice, address) ?? '';
  expect([...message.matchAll(/href="([^"]*)"/g)].map(([, href]) => href)).toEqual(links);
  expect(message.includes('or go to')).toBe(links.length === 2);
});
