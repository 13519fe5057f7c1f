import { API } from '#/api/api';
import { encodePHIDocument } from '#/api/vault/document-format';
import { vaultRoutes } from '#/api/vault/vault-routes';
import { ConfigManager } from '#/core/config/config-manager';
import { replaceFacility } from '#/phone/facility';
import { http } from '#/phone/network/http';
import { DataStore } from '#/store/data-store';

const NOTES = 30;
const SENTENCE = 'The cough began in May, is worse at night and brings up nothing. ';
const TEXT = SENTENCE.repeat(50).slice(0, 3000);

const store = new DataStore();
void store.multiDispatchUpdate({
  data: {
    users: [{ id: 1, email: 'doc@example.test', vault_access_token: 'token' }],
    phi: [{ id: 'notes', vaultID: 'vault' }],
    session: { currentUserID: 1, masterUserID: 1 },
  },
});

let text = encodePHIDocument({ chart: Array.from({ length: NOTES }, (_, label) => ({ label, value: TEXT })) });
let reads = 0;
replaceFacility(http, {
  request: async ({ body }) => {
    if (typeof body === 'string') text = JSON.parse(body).document;
    else reads += 1;
    const answer = JSON.stringify({ result: 'success', document: text });
    return { status: 200, headers: { 'content-type': 'application/json' }, text: answer };
  },
});

/** Writes one more note into a long chart. Gives how long that took, and counts the reads until `reads` is asked for. */
async function write(): Promise<number> {
  const { zemloxAPI } = new API({ configManager: new ConfigManager() });
  zemloxAPI.registerRoutes(vaultRoutes);
  const component = { getStore: () => store };
  const record = () => store.getState().data.phi.notes ?? {};
  await zemloxAPI.getPHIDocument(component, record());
  reads = 0;
  const start = performance.now();
  await zemloxAPI.updatePHIDocument(component, record(), ({ chart }) => ({
    chart: [...(Array.isArray(chart) ? chart.slice(1) : []), { label: 0, value: `${TEXT} And more.` }],
  }));
  return performance.now() - start;
}

Object.assign(globalThis, { vault: { write, countReads: () => reads } });
