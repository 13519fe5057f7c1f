import { capitalize } from '#/core/utils/text';
import { type Locale, langTerm, type TextTermKey } from '#/locales/terms';

/** What the icons do that stand alone on a control. */
const LABELS: Record<string, TextTermKey | undefined> = {
  'arrow-down': 'show_choices',
  'arrow-up': 'hide_choices',
  close: 'close',
  pin: 'pin',
  'zoom-in': 'zoom_in',
  'zoom-out': 'zoom_out',
};

/** Names a control that shows only an icon, as the last resort by the icon: "arrow-left|back" gives "Arrow left". */
export function getIconLabel(locale: Locale, icon: string | null | undefined): string | undefined {
  if (!icon) return undefined;
  const [name = ''] = icon.split('|');
  const term = LABELS[name];
  return term ? langTerm(locale, term) : capitalize(name.replace(/[-_]+/g, ' '));
}
