import { esMX } from './es-mx';
import { ruRU } from './ru-ru';
import { language } from './terms';

// Each stands behind a function, so that only the language in use is evaluated.
language.addLocales({ es_MX: () => esMX, ru_RU: () => ruRU });
