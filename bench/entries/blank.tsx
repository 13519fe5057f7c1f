import { registerRootComponent } from 'expo';
import { Text, View } from 'react-native';

// Expo's blank template.
registerRootComponent(() => (
  <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
    <Text testID="blank">Blank</Text>
  </View>
));
