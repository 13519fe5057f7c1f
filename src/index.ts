import { launcher } from './phone/launch';
import { RootComponent } from './root/root-component';

launcher.launch('Ombrix', RootComponent);
