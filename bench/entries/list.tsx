import type { ReactNode } from 'react';
import { View } from 'react-native';
import { PatientRow } from '#/app/components/patient-row/patient-row';
import { componentFactory } from '#/core/component/component-factory';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import { DataSource } from '#/mixins/data-source/data-source';
import type { DataSourceRowArgs } from '#/mixins/data-source/data-source-types';
import { launcher } from '#/phone/launch';
import { DataStore } from '#/store/data-store';
import type { UserRecord } from '#/store/records/user';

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
