/*
 * Exchanges cards for tokens through the payment processor's engine, checking that the mode picks
 * the right key and that refusals keep the processor's wording.
 */
import { createAPI, usePracticePlatform } from '#/testing/practice-api';

usePracticePlatform();

/**
 * The ampersand in the name would split the form body if it were sent unencoded, so its return in
 * the token proves the encoding.
 */
const card = { name: 'Pat & Kim', number: '4242424242424242', expiryMonth: 12, expiryYear: 2099, cvc: '123' };

describe('validateCardDetail', () => {
  it.each([
    ['live', true],
    ['test', false],
    ['', false],
  ])('in the mode "%s" gives a token with livemode %s', async (processor_mode, livemode) => {
    const token = await (await createAPI()).paymentProcessorAPI.validateCardDetail({ card, processor_mode });
    expect(token).toMatchObject({
      livemode,
      card: { name: 'Pat & Kim', last4: '4242', exp_month: 12, exp_year: 2099 },
    });
  });

  it.each([
    [{ number: '4000000000000002' }, 'Your card was declined.'],
    [{ number: '4242424242424241' }, 'Your card number is incorrect.'],
    [{ expiryYear: 2020 }, 'Your card has expired.'],
  ])('fails for %j in the processor’s words', async (change, message) => {
    const { paymentProcessorAPI } = await createAPI();
    const validation = paymentProcessorAPI.validateCardDetail({ card: { ...card, ...change }, processor_mode: 'test' });
    // Compares the whole message, where `toThrow` with a string would accept any message that
    // contains it.
    await expect(validation).rejects.toHaveProperty('message', message);
  });
});
