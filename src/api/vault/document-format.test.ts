import { decodePHIDocument, encodePHIDocument } from './document-format';

describe('the stored text of a document', () => {
  it('is base64 of JSON with URI-encoded texts and the marker last', () => {
    const text = encodePHIDocument({ __ox: 0, reason: { response: 'a b é', tags: ['100%', 7, null] } });
    expect(atob(text)).toBe('{"reason":{"response":"a%20b%20%C3%A9","tags":["100%25",7,null]},"__ox":1}');
  });

  it.each([
    ['nothing', {}],
    ['any script, in names too', { notes: { Жалоба: 'боль 😀', größe: '"__ox": 5, %E9\n' } }],
  ])('gives back %s', (_name, document) => {
    expect(decodePHIDocument(encodePHIDocument(document))).toEqual(document);
  });

  it('survives half an emoji', () => {
    expect(decodePHIDocument(encodePHIDocument({ notes: 'ok\ud83d' }))).toEqual({ notes: 'ok\ufffd' });
  });

  it.each([
    ['{"a":"%E9%u00E9 5%"}', 'éé 5%'],
    ['{"a":"%E9","__ox":0}', 'é'],
    ['{"__ox":1,"a":"%C3%A9"}', 'é'],
    ['{"a":"\xe9???>>>"}', 'é???>>>'],
  ])('reads %s, also URL-safe and unpadded', (json, a) => {
    expect(decodePHIDocument(btoa(json))).toEqual({ a });
    expect(decodePHIDocument(Buffer.from(json, 'latin1').toString('base64url'))).toEqual({ a });
  });

  it.each(['{"a":"cut', '[]', 'null', '{"a":"%E9","__ox":1}'])('finds no document in %s', (json) => {
    expect(decodePHIDocument(btoa(json))).toBeUndefined();
  });

  it('fails when it is not base64', () => {
    expect(() => decodePHIDocument('<html>')).toThrow('could not be read');
  });
});
