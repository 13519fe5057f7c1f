import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { API } from '#/api/api';
import type { ApplicationServices } from '#/component/application-services';
import { ConfigManager } from '#/core/config/config-manager';
import { Theme } from '#/core/theme/theme';
import { ChartFragment } from '#/features/chart/chart-fragment/chart-fragment';
import { QVContext } from '#/framework/component/host';
import { launcher } from '#/phone/device/launch';
import { DataStore } from '#/store/data-store';
import { ChartField } from '#/ui/fields/chart/chart-field';

const SENTENCE = 'The cough began in May, is worse at night and brings up nothing. ';
const TEXT = SENTENCE.repeat(40).slice(0, 2000);
const QUESTIONS = Array.from({ length: 10 }, (_, index) => ({ name: `note${index}`, label: `Note ${index}` }));
const LONE_QUESTION = { label: 'Lone note' };
const LONE_NOTE = { value: TEXT };

const configManager = new ConfigManager();
const api = new API({ configManager });
api.analyticsAPI.event = async () => [];

/** All that a chart asks for while somebody types. */
const application = {
  getAPI: () => api,
  getConfigManager: () => configManager,
  getLocale: () => undefined,
  getDeveloperSessionProp: (_path: string, fallback?: unknown) => fallback,
  getNavigationService: () => ({ getCurrentArea() {}, getCurrentFlow() {}, getCurrentPage() {} }),
  keepAliveHeartbeat() {},
  reportError: (error: unknown) => console.error(error),
} as unknown as ApplicationServices;

const store = new DataStore();
void store.multiDispatchUpdate({
  data: {
    practices: [{ id: 3, chart_questions: QUESTIONS }],
    visits: [{ id: 9, state: 'active', health_doc_id: 'notes' }],
    phi: [
      {
        id: 'notes',
        vaultID: 'vault',
        document: { chart: QUESTIONS.map(({ label }) => ({ label, name: label, value: TEXT })) },
      },
    ],
    session: { currentPracticeID: 3, visit: { visitID: 9 } },
  },
});
const context = { store, theme: new Theme(), application };

/** Every drawing of a chart field, by its caption. */
const drawnFields = new Set<unknown>();
const { prototype } = ChartField.getComponentClass();
const { render } = prototype;
prototype.render = function draw() {
  drawnFields.add(this.props.caption);
  return render.call(this);
};

export type Side = 'lone' | 'chart';

/** The other side stays as it is, but takes no part in the layout. */
launcher.launch('Chart', () => {
  const [side, show] = useState<Side>('lone');
  useEffect(() => void Object.assign(globalThis, { stage: { show, drawnFields } }), []);
  const styleOf = (own: Side) => ({ display: own === side ? 'flex' : 'none' }) as const;
  return (
    <QVContext value={context}>
      <View style={styleOf('lone')}>
        <ChartField caption="Lone note" question={LONE_QUESTION} questionResponse={LONE_NOTE} />
      </View>
      <View style={styleOf('chart')}>
        <ChartFragment />
      </View>
    </QVContext>
  );
});
