import type { ReactElement } from 'react';
import { View } from 'react-native';
import type { StyleValue } from '#/framework/theme/style';

/** Gives a list its separator renderer. A page draws a single line by calling the renderer itself. */
export function renderSeparatorFactory(style: StyleValue) {
  return (sectionID: string | number = 0, rowID: string | number = 0): ReactElement => (
    <View key={`${sectionID}-${rowID}`} style={style} />
  );
}
