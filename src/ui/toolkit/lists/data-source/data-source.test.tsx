import { fireEvent, screen } from '@testing-library/react-native';
import { createRef, type ReactNode } from 'react';
import { Text } from 'react-native';
import { APIError } from '#/api/api-error';
import { componentFactory } from '#/component/component-factory';
import type { BaseProps } from '#/component/component-props';
import { createResolvable, type Resolvable } from '#/core/utils/promises';
import type { InstanceOf } from '#/framework/component/types';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { DataSource } from './data-source';
import type { DataSourceListArgs, DataSourceRowArgs, LoadAnswer, LoadRequest } from './data-source-types';

interface Doctor {
  id: number;
  available?: boolean;
}

interface DoctorsProps extends BaseProps {
  doctors: Doctor[];
  plain?: boolean;
  grouped?: boolean;
  fetch: (request: LoadRequest<Doctor>) => Promise<LoadAnswer<Doctor>>;
}

const Doctors = componentFactory(
  'Doctors',
  ({ Parent }) =>
    class Doctors extends Parent {
      declare readonly props: DoctorsProps;

      override dataSourceIsResponsive() {
        return !this.props.plain;
      }
      override getDataSourcePageSize() {
        return 2;
      }
      override getDataSourceItems() {
        return this.props.doctors;
      }
      override onDataSourceLoadItems(request: LoadRequest<Doctor>) {
        return this.props.fetch(request);
      }
      override dataSourceShouldInvalidateItemCache(doctor: Doctor, previous: Doctor) {
        return doctor.available !== previous.available;
      }
      override dataSourceGroupItems(doctors: readonly Doctor[]) {
        return doctors.map((doctor) => ({ title: `Ward ${doctor.id}`, data: [doctor] }));
      }
      override _renderDataSourceList(args: DataSourceListArgs<Doctor>) {
        return super._renderDataSourceList({ ...args, grouped: this.props.grouped });
      }
      override renderDataSourceRow({ item, key }: DataSourceRowArgs<Doctor>) {
        return (
          <Text key={key} testID="doctor">
            {item.id}
          </Text>
        );
      }
      override render(): ReactNode {
        return this.isWaiting('initial') ? <Text>Loading</Text> : this.renderDataSource();
      }
    },
  { mixins: [DataSource<Doctor>] },
);

const doctors = (...ids: number[]): Doctor[] => ids.map((id) => ({ id }));
const ALL = doctors(1, 2, 3, 4, 5, 6);
const LOST = new APIError('Offline', { response: { status: 500, isUnanswered: true } });
const REFUSAL = new APIError('Not allowed', { response: { status: 403 } });
const shown = () => screen.queryAllByTestId('doctor').map((row) => row.props.children);

async function show(props: Partial<DoctorsProps> = {}) {
  const calls: { request: LoadRequest<Doctor>; result: Resolvable<LoadAnswer<Doctor>> }[] = [];
  const fetch = (request: LoadRequest<Doctor>) => {
    const result = createResolvable<LoadAnswer<Doctor>>();
    calls.push({ request, result });
    return result;
  };
  const ref = createRef<InstanceOf<typeof Doctors>>();
  const element = (list: Doctor[]) => <Doctors ref={ref} doctors={list} fetch={fetch} {...props} />;
  renderComponent(element(ALL));
  expect(screen.getByText('Loading')).toBeOnTheScreen();
  await pass(60);
  const host = ref.current;
  if (!host) throw new Error('Not mounted');
  return {
    host,
    calls,
    async answer(call: number, ids: number[], totalInSet = 6) {
      calls[call]?.result.resolve({ items: doctors(...ids), total: 9, totalInSet });
      await pass(60);
    },
    async fail(call: number, error: Error) {
      calls[call]?.result.reject(error);
      await pass(60);
    },
    async load(options?: Parameters<typeof host.dataSourceLoadItems>[0]) {
      void host.dataSourceLoadItems(options);
      await pass(60);
    },
    async change(list: Doctor[]) {
      screen.rerender(element(list));
      await pass(60);
    },
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('pages come in the order of the server, each item once, until the set is complete', async () => {
  const { calls, answer, load } = await show();
  await answer(0, [3, 1, 5], 4);
  await load();
  expect(calls[1]?.request).toMatchObject({ loadType: 'load', page: 2, offset: 2, limit: 2 });
  expect(screen.getByTestId('dataSourceLoadingRow')).toBeOnTheScreen();
  await answer(1, [5, 2], 4);
  expect(shown()).toEqual([3, 1, 5, 2]);
  expect(screen.queryByTestId('dataSourceLoadingRow')).toBeNull();
  await load();
  expect(calls).toHaveLength(2);
});

test('an empty next page keeps the rows, and an empty refresh clears them', async () => {
  const { answer, load } = await show();
  await answer(0, [1, 2]);
  await load();
  await answer(1, []);
  expect(shown()).toEqual([1, 2]);
  await load({ loadType: 'refresh' });
  await answer(2, []);
  expect(screen.getByText('No items found.')).toBeOnTheScreen();
});

test('of two filter changes behind a running load the later counts, and no next page overtakes it', async () => {
  const { calls, answer, load } = await show();
  await answer(0, [1, 2]);
  await load();
  await load({ loadType: 'refresh', filter: 'former' });
  await load({ loadType: 'refresh', filter: 'latest' });
  expect(calls).toHaveLength(2);
  await answer(1, [3]);
  await answer(2, [4]);
  await load();
  expect(calls).toHaveLength(4);
  expect(shown()).toEqual([1, 2, 3]);
  await answer(3, [6]);
  expect(calls[3]?.request).toMatchObject({ filter: 'latest', page: 1, offset: 0 });
  expect(shown()).toEqual([6]);
});

test('the failure of an overtaken load does not stand above the list of the later one', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { calls, answer, load } = await show();
  await load({ loadType: 'refresh' });
  await load({ loadType: 'refresh' });
  await answer(0, [1]);
  await answer(2, [6]);
  calls[1]?.result.reject(new Error('Offline'));
  await pass(60);
  expect(shown()).toEqual([6]);
  expect(screen.queryByRole('alert')).toBeNull();
  warn.mockRestore();
});

test('a change that matters asks for the ids again, also one that comes while they are being asked for', async () => {
  const { host, calls, answer, change } = await show();
  await answer(0, [1, 2, 3]);
  await change(doctors(6, 5, 4, 3, 2, 1));
  expect(calls).toHaveLength(1);

  await change([{ id: 1, available: true }, ...ALL.slice(1)]);
  expect(calls[1]?.request).toMatchObject({ onlyIDs: true, page: 1, offset: 0, limit: 5 });
  await change([...ALL, { id: 7 }]);
  await answer(1, [2, 1]);
  await answer(2, [2, 1, 7]);
  expect(shown()).toEqual([2, 1, 7]);

  await change(ALL);
  await answer(3, []);
  expect([host.dataSourceHasAnyItems(), host.dataSourceHasItems()]).toEqual([false, false]);
});

test('a failed page leaves the rows and is asked for again only after a rest', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { host, calls, answer } = await show();
  await answer(0, [1, 2]);
  const reachEnd = async () => {
    fireEvent(screen.getByTestId('dataSourceList'), 'endReached', { distanceFromEnd: 0 });
    await pass(60);
  };
  await reachEnd();
  calls[1]?.result.reject(new Error('Offline'));
  await pass(60);
  expect(warn).toHaveBeenCalledWith('Error loading DataSource items for Doctors', expect.anything());
  expect(shown()).toEqual([1, 2]);
  expect(screen.getByRole('alert')).toHaveTextContent('Offline');
  await reachEnd();
  expect(calls).toHaveLength(2);
  await pass(1000);
  await reachEnd();
  await answer(2, [3]);
  expect(shown()).toEqual([1, 2, 3]);
  expect(screen.queryByRole('alert')).toBeNull();

  const outcome = host.dataSourceLoadItems({ loadType: 'refresh', silent: false }).catch(String);
  await pass(60);
  calls[3]?.result.reject(new Error('Offline'));
  await pass(60);
  expect(await outcome).toBe('Error: Offline');
  warn.mockRestore();
});

test('a list that could not be loaded does not read as empty, and tries the same load again', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { calls, answer, load } = await show();
  await answer(0, []);
  await load({ loadType: 'refresh', filter: 'on call' });
  calls[1]?.result.reject(new Error('Offline'));
  await pass(60);
  expect(screen.getByRole('alert')).toHaveTextContent('Offline');
  expect(screen.queryByText('No items found.')).toBeNull();

  fireEvent.press(screen.getByText('Try Again'));
  await pass(60);
  expect(calls[2]?.request).toMatchObject({ loadType: 'refresh', filter: 'on call' });
  await answer(2, [4]);
  expect(shown()).toEqual([4]);
  expect(screen.queryByRole('alert')).toBeNull();
  warn.mockRestore();
});

test('who has come since shows without a press, however many answers are lost on the way', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { calls, answer, fail, change } = await show();
  await answer(0, [1, 2]);
  await change([...ALL, { id: 7 }]);
  await fail(1, LOST);
  expect(screen.queryByRole('alert')).toBeNull();
  await pass(1000);
  await fail(2, LOST);
  expect(screen.getByRole('alert')).toBeOnTheScreen();
  await pass(1500);
  expect(calls).toHaveLength(3);
  await pass(500);
  expect(calls[3]?.request).toMatchObject({ onlyIDs: true });
  await answer(3, [1, 2, 7]);
  expect(shown()).toEqual([1, 2, 7]);
  expect(screen.queryByRole('alert')).toBeNull();

  await change(ALL);
  await fail(4, REFUSAL);
  await pass(60_000);
  expect(calls).toHaveLength(5);
  expect(screen.getByRole('alert')).toHaveTextContent('Not allowed');
  warn.mockRestore();
});

test('a change counts also when the page fails that was being loaded', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { calls, answer, fail, load, change } = await show();
  await answer(0, [1, 2]);
  await load();
  await change([...ALL, { id: 7 }]);
  await fail(1, REFUSAL);
  expect(calls[2]?.request).toMatchObject({ onlyIDs: true });
  await answer(2, [1, 2, 7]);
  expect(shown()).toEqual([1, 2, 7]);
  warn.mockRestore();
});

test('what is shown is loaded anew also for who asks during another load, which may have begun too early', async () => {
  const { calls, answer, load } = await show();
  await load({ onlyIDs: true });
  expect(calls).toHaveLength(1);
  await answer(0, [1, 2]);
  expect(calls[1]?.request).toMatchObject({ onlyIDs: true });
});

test('of those who ask during a load, one follows the other, so that no older answer comes last', async () => {
  const { calls, answer, load, change } = await show();
  await load({ onlyIDs: true });
  await load({ onlyIDs: true });
  await answer(0, [1, 2]);
  expect(calls).toHaveLength(2);
  await change([...ALL, { id: 7 }]);
  await answer(1, [1, 2]);
  await answer(2, [1, 2, 7]);
  await answer(3, [1, 2, 7]);
  expect(shown()).toEqual([1, 2, 7]);
});

test('a page of which only the ids are known is still to come', async () => {
  const { calls, answer, load, change } = await show();
  await change(doctors(1, 2));
  await answer(0, [1, 2]);
  await change(doctors(1, 2, 7));
  await answer(1, [1, 2, 3, 4]);
  await load();
  expect(calls[2]?.request).toMatchObject({ loadType: 'load', page: 2, offset: 2 });
});

test('what a host hides has come all the same, so that the next page follows', async () => {
  const { calls, answer, load } = await show({ doctors: doctors(2, 3) });
  await answer(0, [1, 2]);
  await load();
  expect(calls[1]?.request).toMatchObject({ page: 2 });
  await answer(1, [3, 4]);
  expect(shown()).toEqual([2, 3]);
});

test('after an addition further up, which pushes a row onto the next page, the new one and the rest still come', async () => {
  const { calls, answer, load, change } = await show();
  await change(doctors(1, 2, 3, 4));
  await answer(0, [1, 2], 4);
  await load();
  await answer(1, [2, 3], 5);
  expect(calls[2]?.request).toMatchObject({ onlyIDs: true, limit: 5 });
  await answer(2, [9, 1, 2, 3, 4], 5);
  expect(calls[3]?.request).toMatchObject({ loadType: 'load', page: 1 });
  await change(doctors(1, 2, 3, 4, 9));
  await answer(3, [9, 1], 5);
  expect(shown()).toEqual([9, 1, 2, 3, 4]);
  await load();
  expect(calls).toHaveLength(4);
});

test('after a removal further up, of which only a page tells, the row that has left the page still comes', async () => {
  const { calls, answer, load, change } = await show();
  await change(doctors(1, 2));
  await answer(0, [1, 2]);
  await change(doctors(1, 2, 7));
  await answer(1, [1, 2, 3, 4, 5]);
  await load();
  await answer(2, [4, 5]);
  expect(calls[3]?.request).toMatchObject({ onlyIDs: true });
  await change(doctors(1, 2, 4, 5, 7));
  await answer(3, [2, 3, 4, 5, 6]);
  await load();
  expect(calls.at(-1)?.request).toMatchObject({ loadType: 'load', page: 1 });
});

test('a server whose pages hold others than its ids name is not asked for ever', async () => {
  const { calls, answer, load } = await show();
  await answer(0, [1, 2]);
  await load({ onlyIDs: true });
  await answer(1, [1, 2, 3]);
  await load();
  for (let call = 2; call < 20; call++) await answer(call, calls[call]?.request.onlyIDs ? [1, 2, 3] : [4, 5]);
  expect(calls.length).toBeLessThan(8);
});

test('a refresh that waits is given up when its host has gone', async () => {
  const { calls, answer, load } = await show();
  await load({ loadType: 'refresh' });
  screen.unmount();
  await answer(0, [1]);
  expect(calls).toHaveLength(1);
});

test('a plain host shows its own items, in sections if it wishes, whatever is answered', async () => {
  const { calls, answer, load } = await show({ plain: true, grouped: true, doctors: doctors(2, 1) });
  await answer(0, [5]);
  await load();
  expect(calls).toHaveLength(1);
  expect(shown()).toEqual([2, 1]);
  expect(screen.getByRole('heading', { name: 'Ward 2' })).toBeOnTheScreen();
});

test('a late answer of ids does not bring back the rows of a former filter', async () => {
  const { calls, answer, load, change } = await show();
  await answer(0, [1, 2]);
  await change([...ALL, { id: 7 }]);
  await change([...ALL, { id: 8 }]);
  await load({ loadType: 'refresh', filter: 'former' });
  await answer(1, [1, 2]);
  expect(calls.slice(2).map(({ request }) => request.onlyIDs)).toEqual([true, undefined]);
  await answer(3, [3]);
  await load({ loadType: 'refresh', filter: 'latest' });
  await answer(4, [6]);
  await answer(2, [3]);
  expect(shown()).toEqual([6]);
});
