/*
 * Runs the analytics engine against a test practice and checks what reaches the sinks: the fields
 * of a record, the moment a batch goes out, which records are dropped and what the promises
 * resolve with. The tests release a batch by flushing it or by advancing fake timers. Timers and
 * spies are restored after each test, so that none leaks into the next.
 */
import { hasPendingChanges } from '#/core/pending-changes';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import { createAPI, usePracticePlatform } from '#/testing/practice-api';
import { scriptServer } from '#/testing/scripted-server';
import type { AnalyticsRecord } from './analytics-record';

const practice = usePracticePlatform();

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

describe('analytics', () => {
  it('reports the time of the event, and of the launching link only where it led', async () => {
    const api = await createAPI();
    // Each SECRET marks a part that must not be reported: the path, the token, the email, the
    // visit, the flow and the fragment. Of the parameters, only `practice` and `page` may survive.
    const link =
      'ombrix://launch/SECRET?secureAuthenticationToken=SECRET&practice=demo&email=SECRET%40example.test' +
      '&visit_id=SECRET&flow=SECRET%40example.test&page=RegistrationPage#token=SECRET';
    const config = api.getConfigManager();
    config.updateConfig({
      app: { intentURI: link },
      currentPractice: { handle: 'first', id: 1 },
      screen: { ratio: 2.625 },
    });
    const sent = api.analyticsAPI.event({ action: 'selected', actionTarget: 'ok', role: 'Patient', page: 'Before' });
    // Changed between queuing and sending: the record keeps practice `first` from the entry's own
    // configuration, while its address is built from page `After`.
    config.updateConfig({ currentPractice: { handle: 'second' }, navigation: { flow: 'visit', page: 'After' } });

    // A batch's promise is tracked from its first event, so a change stays pending until the batch
    // has been sent.
    expect(hasPendingChanges()).toBe(true);
    await api.analyticsAPI.flushEventQueue();
    expect(await sent).toEqual([{ success: true }]);
    expect(hasPendingChanges()).toBe(false);

    const records = await practice.callSwitch<AnalyticsRecord[]>('/analytics?practice=first');
    expect(records).toMatchObject([
      {
        event: ':ok:selected:patient::',
        navigation_page: 'Before',
        current_url: 'https://practice.test/r/visit/After',
        referrer_initial: 'ombrix://launch?practice=demo&page=RegistrationPage',
        screen_ratio: 2625,
      },
    ]);
    expect(JSON.stringify(records)).not.toContain('SECRET');
  });

  it('sends after 2.5 quiet seconds, or at once with 20 events', async () => {
    const { analyticsAPI } = await createAPI();
    const sizes: number[] = [];
    replaceFacility(http, {
      request: async ({ body }) => {
        sizes.push(typeof body === 'string' ? JSON.parse(body).length : 0);
        throw new Error('offline');
      },
    });
    jest.useFakeTimers();

    // Each event restarts the 2500 ms timer, so 19 events 2499 ms apart send nothing. One more
    // millisecond lets all 19 go together.
    for (let count = 0; count < 19; count++) {
      void analyticsAPI.event({});
      await jest.advanceTimersByTimeAsync(2499);
    }
    expect(sizes).toEqual([]);
    await jest.advanceTimersByTimeAsync(1);
    // The 20th event only sets the timer to 0 ms, so the 21st, queued in the same turn, still
    // joins the batch: one request of 21, not 20 and 1.
    for (let count = 0; count < 21; count++) void analyticsAPI.event({});
    await jest.advanceTimersByTimeAsync(0);
    expect(sizes).toEqual([19, 21]);
  });

  it('drops an incomplete record with a warning that holds no configuration', async () => {
    const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
    const api = await createAPI();
    const config = api.getConfigManager();
    config.updateConfig({ currentPractice: { handle: 'dropping' } });
    void api.analyticsAPI.event({ action: 'kept' });
    // The first event holds the configuration it was queued with, so only the second lacks a
    // version, though both go in one batch.
    config.updateConfig({ build: { ...config.getConfig().build, version: undefined } });
    void api.analyticsAPI.event({ action: 'dropped' });
    await api.analyticsAPI.flushEventQueue();

    expect(await practice.callSwitch('/analytics?practice=dropping')).toMatchObject([{ details_action: 'kept' }]);
    expect(warn.mock.calls).toEqual([
      ['Error sending analytic event: "build_version" is required (::dropped:unknown::)'],
    ]);
  });

  it('sends one hit per event to Google when built with that sink, whatever becomes of the other', async () => {
    const api = await createAPI({ analyticsAPI: { analyticsEngines: ['Ombrix', 'Google'] } });
    const requests = scriptServer({ 'GET /collect': {} });
    api.getConfigManager().updateConfig({
      app: { intentURI: 'ombrix://auth?secureAuthenticationToken=SECRET' },
      screen: { width: 390 },
    });
    void api.analyticsAPI.event({ action: 'selected', actionTarget: 'ok', value: 'a&b' });
    const sent = api.analyticsAPI.event({});
    await api.analyticsAPI.flushEventQueue();

    // One outcome for the whole Ombrix batch, which fails here, then one per Google hit, in the
    // order of the sinks.
    expect(await sent).toEqual([expect.any(Error), {}, {}]);
    expect(requests.slice(1).map(({ query }) => query)).toMatchObject([
      { tid: 'UA-00000000-0', ec: 'ok', ea: 'selected', cd11: 'a&b', vp: '390x0', dr: 'ombrix://auth' },
      { ec: 'UNKNOWN', el: ':::unknown::' },
    ]);
  });

  it('resolves with the failure when there is no endpoint', async () => {
    const api = await createAPI();
    api.getConfigManager().updateConfig({ services: { ombrix: { analytics: { apiEndpoint: '' } } } });
    void api.analyticsAPI.event({});
    // The outer list has an entry per batch, the inner one per request. The failure is a value
    // there, not a rejection.
    expect(await api.analyticsAPI.flushEventQueue()).toMatchObject([
      [{ message: 'Anayltics API endpoint is invalid. Aborting.' }],
    ]);
  });
});
