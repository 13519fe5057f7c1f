import { ConfigManager } from './config-manager';

test('an unknown environment is logged and leaves the selection', () => {
  const log = jest.spyOn(console, 'log').mockImplementation();
  const manager = new ConfigManager('alpha');

  expect(manager.configEnvironment('constructor')).toBeUndefined();
  expect(log).toHaveBeenCalledWith('Unknown config constructor');
  expect(manager.configEnvironment()).toBe('alpha');
  expect(manager.configEnvironment('staging')?.environment).toBe('staging');
  log.mockRestore();
});

test('additions merge in depth, leave earlier configurations alone and never rename the environment', () => {
  const manager = new ConfigManager();
  const first = manager.updateConfig({ screen: { width: 390 } });
  expect(manager.getConfig()).toBe(first);

  const second = manager.updateConfig({ screen: { height: 844 }, environment: 'alpha' });
  expect(second).toMatchObject({ screen: { width: 390, height: 844 }, environment: 'production' });
  expect(first.screen).toEqual({ width: 390 });
});
