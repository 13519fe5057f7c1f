import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { UserRecord } from '#/core/records/user';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import { launcher } from '#/phone/device/launch';
import { DataStore } from '#/store/data-store';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { DataSource } from '#/ui/toolkit/lists/data-source/data-source';
import type { DataSourceRowArgs } from '#/ui/toolkit/lists/data-source/data-source-types';

const context = { store: new DataStore(), theme: new Theme() };

/** The lower the rows, the more of them are mounted, so the second run has no avatars. */
const hideAvatar = location.search.includes('low');

const patients: UserRecord[] = Array.from({ length: 2000 }, (_, id) => ({
  id,
  first_name: 'Patient',
  last_name: `No. ${id}`,
  full_name: `Patient No. ${id}`,
  gender: 'female',
  dob: '1985-03-07',
}));

const Patients = componentFactory(
  'Patients',
  ({ Parent }) =>
    class Patients extends Parent {
      override getDataSourceItems() {
        return patients;
      }

      override renderDataSourceRow({ item, index, key }: DataSourceRowArgs<UserRecord>): ReactNode {
        return <PatientRow key={key} index={index} patient={item} hideAvatar={hideAvatar} hideGenderAge={hideAvatar} />;
      }

      override render(): ReactNode {
        return <View style={{ flex: 1 }}>{this.renderDataSource()}</View>;
      }
    },
  { mixins: [DataSource<UserRecord>] },
);

launcher.launch('List', () => (
  <QVContext value={context}>
    <Patients />
  </QVContext>
));
