import { act, fireEvent, screen } from '@testing-library/react-native';
import type { PharmacyRecord } from '#/core/records/pharmacy';
import { permissions } from '#/phone/device/permissions';
import { replaceFacility } from '#/phone/facility';
import { map } from '#/phone/location/map';
import type { MapRegion, MapViewProps } from '#/phone/location/map-types';
import { pass } from '#/testing/fake-time';
import { renderComponent } from '#/testing/render';
import { createStandInApplication } from '#/testing/stand-in-application';
import { PharmacySearchMap } from '#/wide-screen/pharmacy/pharmacy-search-map/pharmacy-search-map';
import { getPosition } from './pharmacies';
import { PharmacySearchFragment } from './pharmacy-search-fragment/pharmacy-search-fragment';
import { PharmacySearchPanel } from './pharmacy-search-panel/pharmacy-search-panel';

const ANN = { id: 1, role: 'patient', email: 'ann@example.test', address_id: 4 };
const STATE = {
  data: { users: [ANN], addresses: [{ id: 4, zip: '97209' }], session: { currentUserID: 1, masterUserID: 1 } },
};

beforeEach(() => {
  jest.useFakeTimers();
  replaceFacility(permissions, { requestPermissions: async () => ({ all: true }) });
});
afterEach(() => jest.useRealTimers());

test.each([
  [
    { location: { lat: Number.NaN, lng: Number.NaN }, lat: '45.5', lng: -122 },
    { latitude: 45.5, longitude: -122 },
  ],
  [{ latitude: 0, longitude: -122 }, undefined],
  [{ location: { lat: 45.5, lng: Number.NaN } }, undefined],
])('the record %j lies at %j', (record, position) => {
  expect(getPosition(record)).toEqual(position);
});

test("the current pharmacy is the patient's own, not that of the child whose past visit was opened last", async () => {
  const users = [
    { ...ANN, pharmacy_id: 1 },
    { ...ANN, id: 2, pharmacy_id: 2 },
  ];
  const pharmacies = [
    { id: 1, name: 'Mine' },
    { id: 2, name: 'Theirs' },
  ];
  const session = { currentUserID: 1, masterUserID: 1, visit: { patientID: 2 } };
  renderComponent(<PharmacySearchPanel buttons={[]} />, { state: { data: { users, pharmacies, session } } });
  await pass(100);
  screen.getByText('Mine');
  expect(screen.queryByText('Theirs')).toBeNull();
});

test('a ZIP+4 finds the pharmacies of its five digits, whether it was stored or is typed', async () => {
  const app = createStandInApplication();
  const search = jest.spyOn(app.api.ombrixAPI, 'searchPharmaciesZip').mockResolvedValue({ pharmacies: [] });
  const addresses = [{ id: 4, zip: '972091234' }];
  renderComponent(<PharmacySearchFragment />, { app, state: { data: { ...STATE.data, addresses } } });
  await pass(100);
  fireEvent.changeText(screen.getByTestId('addressLine1'), '97301-4321');
  fireEvent(screen.getByTestId('addressLine1'), 'submitEditing');
  await pass(100);
  expect(search.mock.calls.map(([{ zip }]) => zip)).toEqual(['97209', '97301']);
});

test('a late search does not replace the results of a newer one', async () => {
  const app = createStandInApplication();
  const answers = new Map<unknown, (names: string) => void>();
  jest
    .spyOn(app.api.ombrixAPI, 'searchPharmaciesZip')
    .mockImplementation(
      ({ zip }) =>
        new Promise((resolve) => answers.set(zip, (name) => resolve({ pharmacies: [{ name }, { name: 'Other' }] }))),
    );
  renderComponent(<PharmacySearchFragment confirmSelection={false} onPharmacySelect={() => false} />, {
    app,
    state: STATE,
  });
  await pass(100);
  fireEvent.changeText(screen.getByTestId('addressLine1'), '97301');
  fireEvent(screen.getByTestId('addressLine1'), 'submitEditing');
  await pass(100);
  answers.get('97301')?.('Newer');
  answers.get('97209')?.('Older');
  await pass(100);
  screen.getByText('Newer');

  // Neither has an id, so that only the pressed one itself can be told from the other.
  fireEvent.press(screen.getByTestId('pharmacyRow1'));
  await pass(100);
  expect(screen.getAllByRole('button', { selected: true })).toHaveLength(1);
});

test('the map marks the pharmacies that have a position, and asks for a search once it was moved far enough', async () => {
  let view: MapViewProps | undefined;
  const moveTo = jest.fn();
  replaceFacility(map, {
    View: (props) => {
      view = props;
      if (props.ref && typeof props.ref === 'object') props.ref.current = { moveTo };
      return null;
    },
  });
  const here = { latitude: 45.5, longitude: -122.6 };
  const pharmacies: PharmacyRecord[] = [
    { id: 1, name: 'Near', dosespot_pharmacy_id: 7, location: { lat: 45.5, lng: -122.6 } },
    { id: 2, name: 'Nowhere' },
  ];
  const onRegionChanged = jest.fn();
  renderComponent(
    <PharmacySearchMap
      pharmacies={pharmacies}
      selectedPharmacy={{ dosespot_pharmacy_id: 7 }}
      searchedLocation={here}
      moveMapLocation={here}
      onRegionChanged={onRegionChanged}
    />,
  );
  expect(view?.markers).toEqual([]);
  act(() => view?.onReady?.());
  await pass(200);
  expect(view?.markers).toMatchObject([{ position: here, zIndex: 2, label: 'Near' }]);
  expect(moveTo).toHaveBeenCalledWith(expect.objectContaining(here), 1000);

  const moveBy = (degrees: number) =>
    view?.onRegionChange?.({ ...here, latitude: here.latitude + degrees } as MapRegion);
  moveBy(0.03);
  view?.onRegionChange?.({ latitude: 40, longitude: -100, latitudeDelta: 45, longitudeDelta: 45 });
  expect(onRegionChanged).not.toHaveBeenCalled();
  moveBy(0.05);
  expect(onRegionChanged).toHaveBeenCalledTimes(1);
});
