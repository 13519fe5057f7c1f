import { launcher } from '#/phone/device/launch';
import { RootComponent } from './root/root-component';
import { silenceConsole } from './root/silence-console';

if (process.env.EXPO_PUBLIC_SHIPPING) silenceConsole();

launcher.launch('Ombrix', RootComponent);
