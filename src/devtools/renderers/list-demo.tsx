import { View } from 'react-native';
import type { UserRecord } from '#/core/records/user';
import { renderControls } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { TEST_PATIENT_LIST } from '#/devtools/fixtures/test-patient-list';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { List } from '#/ui/toolkit/lists/list/list';
import type { ListItemInfo, ListSection } from '#/ui/toolkit/lists/list/list-props';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

/** A simple list draws all of its rows at once. */
const FEW_PATIENTS = TEST_PATIENT_LIST.filter((_, index) => index % 13 === 0);

function groupByInitial(patients: readonly UserRecord[]): ListSection<UserRecord>[] {
  const initialOf = ({ full_name }: UserRecord) => full_name?.split(' ')[1]?.charAt(0);
  return [...new Set(patients.map(initialOf))].map((title) => ({
    title,
    data: patients.filter((patient) => initialOf(patient) === title),
  }));
}

const renderRow = ({ item, index }: ListItemInfo<UserRecord>) => <PatientRow index={index} patient={item} />;

export const renderListDemo: DemoRenderer = (page, { grouped = true, simpleView = false }) => {
  const patients = simpleView ? FEW_PATIENTS : TEST_PATIENT_LIST;
  const data = grouped ? { grouped, data: groupByInitial(patients) } : { data: patients };
  return (
    <>
      {renderControls(page, [
        [`Turn Groups ${grouped ? 'Off' : 'On'}`, { grouped: !grouped }],
        [`Turn Simple View ${simpleView ? 'Off' : 'On'}`, { simpleView: !simpleView }],
      ])}
      <View style={page.style('onWhite', !simpleView && { height: 0.7 * page.styleProp('APP_HEIGHT') })}>
        <List<UserRecord>
          {...data}
          testID="demoList"
          simpleView={simpleView}
          renderItem={renderRow}
          renderSectionHeader={({ section }) => (
            <AdvancedText
              role="heading"
              style={page.style('defaultPaddingLR', { backgroundColor: page.styleProp('GREY02_COLOR') })}
            >
              {section.title}
            </AdvancedText>
          )}
        />
      </View>
    </>
  );
};
