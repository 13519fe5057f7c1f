import { act, screen } from '@testing-library/react-native';
import { createRef, type ReactNode } from 'react';
import { Text } from 'react-native';
import { APIError } from '#/api/api-error';
import { createResolvable } from '#/core/utils/promises';
import type { InstanceOf, PropsOf } from '#/framework/component/types';
import { write } from '#/store/write';
import { type RenderOptions, renderComponent } from '#/testing/render';
import { componentFactory } from './component-factory';

const Worker = componentFactory(
  'Worker',
  ({ Parent }) =>
    class Worker extends Parent {
      saveAction(work: Promise<number>) {
        return work;
      }

      loadAction(work: Promise<number>) {
        return work;
      }

      save(work: Promise<number>) {
        return this.runAction('save', work);
      }

      override render(): ReactNode {
        return <Text>{this.isWaiting() ? 'busy' : 'idle'}</Text>;
      }
    },
);

function mount(props: PropsOf<typeof Worker> = {}, options?: RenderOptions) {
  const ref = createRef<InstanceOf<typeof Worker>>();
  const rendered = renderComponent(<Worker {...props} ref={ref} />, options);
  if (!ref.current) throw new Error('not mounted');
  return { ...rendered, worker: ref.current };
}

let log: jest.SpyInstance;
beforeEach(() => {
  jest.useFakeTimers();
  log = jest.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('overlapping actions wait until the last ends, also in a mirroring parent, and the view drops 50 ms later', async () => {
  const parent = mount().worker;
  const { worker, app } = mount({ onAwaitingStateChange: parent.proxyAwaitingStates });
  const [first, second] = [createResolvable<number>(), createResolvable<number>()];
  await act(async () => {
    const result = worker.save(first);
    void worker.save(second);
    first.resolve(1);
    expect(await result).toBe(1);
  });
  expect([worker.isWaiting('data'), worker.isWaiting('save'), parent.isWaiting()]).toEqual([true, false, true]);

  await act(async () => second.resolve(2));
  expect([worker.isWaiting(), parent.isWaiting()]).toEqual([false, false]);
  act(() => jest.advanceTimersByTime(49));
  expect(screen.getByText('busy')).toBeOnTheScreen();
  act(() => jest.advanceTimersByTime(1));
  expect(screen.getByText('idle')).toBeOnTheScreen();
  expect(app.events).toMatchObject(Array(2).fill({ action: 'succeeded', actionTarget: 'save', targetType: 'action' }));
});

test('a failing action shows a toast, reports, passes the failure on and logs nothing of the call', async () => {
  const { worker, app } = mount();
  const error = Object.assign(new Error('Wrong'), { route: { name: 'loginUser', args: { password: 'secret' } } });
  await act(() => expect(worker.runNamedAction('save', Promise.reject(error))).rejects.toBe(error));
  expect(app.toasts).toMatchObject([{ type: 'error', message: 'Wrong' }]);
  expect(app.events).toMatchObject([{ action: 'failed' }]);
  expect(worker.isWaiting()).toBe(false);
  expect(JSON.stringify(log.mock.calls)).toContain('loginUser');
  expect(JSON.stringify(log.mock.calls)).not.toContain('secret');
});

test.each([true, false])('a failed change counts as a loss once its page was left: %s', async (hasBeenLeft) => {
  const page = { getComponentID: () => 'page', hasBeenLeft: () => hasBeenLeft };
  const { worker, app } = mount({}, { context: { page } });
  const refusal = new APIError('Taken', { response: { status: 422 } });
  const book = () => write(worker, { subject: 'hour', send: () => Promise.reject(refusal), find: async () => 0 });
  const load = () => Promise.reject(new Error('No list'));
  for (const work of [book, load]) await act(() => worker.save(work()).catch(() => {}));
  // The next run may be about another patient.
  const losses = hasBeenLeft ? [{ message: 'Taken', isLoss: true }] : [];
  expect(app.toasts).toMatchObject([...losses, { message: 'No list' }]);
});

test('a new run takes down the complaints about the last one, and no others', async () => {
  const { worker, app } = mount();
  const fail = (name: 'save' | 'load') => worker.runAction(name, Promise.reject(new Error(name))).catch(() => {});
  const shown = () => app.toasts.map(({ message }) => message);
  await act(async () => {
    worker.showToastError('Before any action');
    await fail('load');
    await fail('save');
    worker.showToastError('Not saved');
  });
  expect(shown()).toEqual(['load', 'save', 'Not saved']);

  // As when a dialog is opened anew.
  const { worker: successor } = mount({}, { app });
  await act(() => successor.save(Promise.resolve(1)));
  expect(shown()).toEqual(['load']);
});

test.each<[unknown, string | RegExp]>([
  ['Plain', 'Plain'],
  [{ error_codes: ['', 'no--such-code'] }, 'No Such Code.'],
  [{ error_codes: ['bad-gateway'], errors: ['<HTML><body>nope'] }, 'Bad Gateway.'],
  [{ error_codes: ['odd', 'generic-error-message'], errors: ['Told! '] }, /^Told! An unknown error occurred/],
  [new APIError('<HTML>down</HTML>'), /^An unknown error/],
  ['x'.repeat(301), /^An unknown error/],
  [undefined, /^An unknown error/],
  [Object.assign(new Error('Not saved!.'), { originalError: new APIError('Full') }), 'Not saved: Full'],
])('the error %j reads %p', (error, text) => {
  expect(mount().worker.getErrorMessage(error)).toMatch(text);
});

test('an invalid form shows one toast, which closes when every field is put right', async () => {
  const { worker, app } = mount();
  await expect(worker.getFormData()).rejects.toThrow("'form' reference must be present");
  const [name, age] = [createResolvable(), createResolvable()];
  const errors = [
    { message: 'Name required', promise: name },
    { message: 'Age required', promise: age },
  ];
  worker.setFormReference({
    validate: () => Promise.reject({ errors }),
    value: () => ({ name: '' }),
    getChangedFields: () => [],
    clear() {},
    refuse() {
      throw new Error('Not asked for');
    },
  });
  expect(worker.getFormData(false)).toEqual({ name: '' });
  await expect(worker.getFormData()).rejects.toMatchObject({ type: 'Validation' });

  await act(async () => name.resolve());
  expect(app.toasts).toMatchObject([{ message: 'Name required. Age required' }]);
  await act(async () => age.resolve());
  expect(app.toasts).toEqual([]);
});

describe('getHealthDocument', () => {
  const record = { vaultID: 'vault', id: 'doc', documentID: 'doc' };

  test('waits for a load that is already running', async () => {
    const { worker, app } = mount();
    const answer = createResolvable<never>();
    const fetch = jest.spyOn(app.api.zemloxAPI, 'getPHIDocument');
    jest.spyOn(app.api.zemloxAPI, 'phiDocumentNeedsLoading').mockReturnValue(false);
    fetch.mockResolvedValue({ notes: 'kept' });
    const loading = { ...record, ts: Date.now(), awaitingData: answer };
    await act(() => expect(worker.getHealthDocument(loading)).resolves.toEqual({ notes: 'kept' }));
  });

  test('repeats a failed quiet load once, visibly, and asks nothing for an incomplete record', async () => {
    const { worker, app } = mount();
    const fetch = jest.spyOn(app.api.zemloxAPI, 'getPHIDocument').mockImplementation(async () => {
      throw new Error(`waiting: ${worker.isWaiting('data')}`);
    });
    expect(await worker.getHealthDocument({ id: 'doc' })).toBeUndefined();
    await act(() =>
      expect(worker.getHealthDocument(record, { awaitingState: false })).rejects.toThrow('waiting: true'),
    );
    expect(fetch).toHaveBeenCalledTimes(2);
  });
});

test("a tooltip has its own text where there is one, else the term's", () => {
  const { worker } = mount();
  expect(worker.tooltipTerm('this_is_a_family_account')).toBe(worker.langTerm('this_is_a_family_account_tooltip'));
  expect(worker.tooltipTerm('save', '{term}!')).toBe('Save!');
});
