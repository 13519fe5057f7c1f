import { extendDeep } from '#/core/utils/records';
import { BUILD_RECORD, type BuildRecord } from './build-record';
import { ENVIRONMENTS, type Environment, isEnvironmentName } from './environments';

/** What the running app adds: `session`, `device`, `screen`, `app`, `navigation` and the like. */
export type ConfigAdditions = Record<string, unknown>;

/** The environment's part is missing when the manager was made with a name that has no record. */
export type Config = Partial<Environment> & { build: BuildRecord; environment: string } & ConfigAdditions;

/** Selects one of the environments and merges it with the build record and the run-time additions. */
export class ConfigManager {
  private selectedConfig: string;
  private userConfig: ConfigAdditions = {};
  private cachedConfig?: Config;

  constructor(environment?: string | null) {
    this.selectedConfig = environment || BUILD_RECORD.deploymentConfig;
  }

  getConfig(): Config {
    const environment = this.selectedConfig;
    this.cachedConfig ??= {
      ...(isEnvironmentName(environment) ? ENVIRONMENTS[environment] : {}),
      build: BUILD_RECORD,
      ...this.userConfig,
      environment,
    };
    return this.cachedConfig;
  }

  getDefaultConfigEnvironment(): string {
    return BUILD_RECORD.deploymentConfig;
  }

  /** Without a name, tells the selected environment; with a known name, selects it. */
  configEnvironment(): string;
  configEnvironment(name: string): Config | undefined;
  configEnvironment(name?: string): string | Config | undefined {
    if (name === undefined) return this.selectedConfig;
    if (!isEnvironmentName(name)) {
      console.log(`Unknown config ${name}`);
      return undefined;
    }
    this.selectedConfig = name;
    this.cachedConfig = undefined;
    return this.getConfig();
  }

  /** Unlike `updateConfig`, keeps nothing of what stood under these keys: a former user's fields, say. */
  replaceAdditions(additions: ConfigAdditions): void {
    this.userConfig = { ...this.userConfig, ...additions };
    this.cachedConfig = undefined;
  }

  updateConfig(...additions: ConfigAdditions[]): Config {
    this.userConfig = extendDeep({}, this.userConfig, ...additions);
    this.cachedConfig = undefined;
    return this.getConfig();
  }
}
