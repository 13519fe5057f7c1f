import { Text } from 'react-native';
import { settings } from '#/core/config/settings';

export function RootComponent() {
  return <Text>{settings.productName}</Text>;
}
