import type { ReactElement, ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { toLocalDate } from '#/core/dates/dates';
import { noteFollowedLink } from '#/core/launching-link';
import { STORED_KEYS } from '#/core/stored-keys';
import { decodeBase64 } from '#/core/utils/base64';
import { generateShortSecret } from '#/core/utils/digest';
import { get } from '#/core/utils/records';
import { prettify } from '#/core/utils/text';
import { LOGIN_ROUTE } from '#/navigation/app-navigation-service';
import { clipboard } from '#/phone/device/clipboard';
import { device } from '#/phone/device/device';
import { restart } from '#/phone/device/restart';
import { storage } from '#/phone/storage/storage';
import { Form } from '#/ui/fields/form/form';
import { SelectBoxField } from '#/ui/fields/select-box/select-box-field';
import { TextField } from '#/ui/fields/text/text-field';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { LoadingSpinner } from '#/ui/toolkit/indicators/loading-spinner/loading-spinner';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { loadRemoteConsole } from '../remote-console/load-remote-console';
import { debugStyles } from './debug-styles';

interface LastError {
  /** As it is stored. */
  raw: string;
  message: string;
}

interface Settings {
  environment?: string | null;
  practiceHandle?: string | null;
  remoteConsoleHost?: string | null;
}

const ENVIRONMENT_OPTIONS = { production: 'Production', staging: 'Staging', alpha: 'Alpha', release: 'Release' };

/** Texts that the person writes as they are. */
const LITERAL = { autoCorrect: false, autoCapitalize: 'none' } as const;

async function readLastError(): Promise<LastError | undefined> {
  try {
    const raw = await storage.getItem(STORED_KEYS.lastError);
    const record: unknown = raw && JSON.parse(decodeBase64(raw));
    return raw && record ? { raw, message: String(get(record, 'error.message', '')) } : undefined;
  } catch {
    return undefined;
  }
}

const readDeviceSecret = () => device.getUniqueID().then(generateShortSecret, () => undefined);

/** A developer's settings: environment, practice and remote console. */
export const DebugPage = pageFactory(
  'DebugPage',
  {
    styles: debugStyles,
    navigation: {
      debug: {
        area: 'debug',
        title: 'Debug',
        authorizationRequired: false,
        firstInFlow: true,
        sideMenuItem: ({ state }) => state.ui.debugEnabled && { order: 999, icon: 'heart-pulse', title: 'Debug Page' },
      },
    },
  },
  ({ Parent }) =>
    class DebugPage extends Parent {
      private wasSwitchPressed = false;

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState<{ deviceSecret?: string; lastError?: LastError; pageReady: boolean }>({ pageReady: false }),
          currentUser: args.selectors.getCurrentUser(args.state),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.runHandler(async () => this.setState({ lastError: await readLastError() }));
        this.runHandler(async () => this.setState({ deviceSecret: await readDeviceSecret(), pageReady: true }));
      }

      getEnvironment(): string {
        return this.getApp().getConfig().environment;
      }

      /** What was done before a failure stays done. */
      async applySettings(): Promise<void> {
        try {
          const settings = await this.getFormData<Settings>();
          this.applyRemoteConsole(settings.remoteConsoleHost ?? '');
          const switchesEnvironment = Boolean(settings.environment) && settings.environment !== this.getEnvironment();
          // First, since the practice may exist in that environment alone.
          if (switchesEnvironment) await this.getApp().setEnvironment(settings.environment ?? undefined);
          await this.applyPractice(settings.practiceHandle ?? '');
          // The sign-out has led to the sign-in page, but only the button here makes the environment last.
          if (switchesEnvironment)
            await this.getNavigationService().navigateTo({ flow: 'debug', page: 'DebugPage', reset: true });
        } catch (error) {
          console.log('The settings could not be applied', error);
        }
        this.forceUpdate();
      }

      private applyRemoteConsole(address: string): void {
        const [host = '', port] = address.split(':');
        const remoteConsole = loadRemoteConsole();
        if (host.trim()) remoteConsole?.connect(host.trim(), port);
        else remoteConsole?.disconnect();
      }

      private async applyPractice(handle: string): Promise<void> {
        const app = this.getApp();
        if (!handle) return storage.removeItem(STORED_KEYS.practiceOverride);
        if (handle === app.getCurrentPracticeHandle()) return;
        // Without its own load of the former practice, which could end last.
        await app.logout({ loadPractice: false }).catch(() => {});
        await app.loadPractice(handle, true);
        await storage.setItem(STORED_KEYS.practiceOverride, handle);
      }

      async switchEnvironment(): Promise<void> {
        if (this.wasSwitchPressed) return;
        this.wasSwitchPressed = true;
        await storage.setItem(STORED_KEYS.environmentOverride, this.getEnvironment());
        await noteFollowedLink();
        await restart.now();
      }

      openLoginPage(): Promise<unknown> {
        return this.navigateTo({ ...LOGIN_ROUTE, reset: true });
      }

      private getRemoteConsoleAddress(): string {
        const remoteConsole = loadRemoteConsole();
        return [remoteConsole?.host(), remoteConsole?.port()].filter(Boolean).join(':');
      }

      private renderSettings(): ReactNode {
        const { build } = this.getApp().getConfig();
        const facts = {
          'App Version': device.getBuildNumber(),
          'Build Target Version': build.deploymentTargetVersion,
          'Build Target': build.deploymentTarget,
          'Build Platform': build.deploymentPlatform,
          'Build Time': toLocalDate(build.buildTime).format('MM/DD/YYYY @ HH:mm:ss'),
          'Built By': prettify(build.builtBy),
          'Remote Console Secret': this.getState('deviceSecret'),
        };
        const hasRemoteConsole = Boolean(loadRemoteConsole());
        const renderFact = (caption: keyof typeof facts) => (
          <TextField key={caption} caption={caption} value={facts[caption]} viewOnly />
        );
        return (
          <Form ref={this.setFormReference} verticalFieldSpacing={this.styleProp('FIELD_SPACING')}>
            {renderFact('App Version')}
            {renderFact('Build Target Version')}
            {renderFact('Build Target')}
            {renderFact('Build Platform')}
            {renderFact('Build Time')}
            {renderFact('Built By')}
            <SelectBoxField
              caption="Environment"
              field="environment"
              options={ENVIRONMENT_OPTIONS}
              value={this.getEnvironment()}
              canClear={false}
            />
            <TextField
              {...LITERAL}
              caption="Set Practice Handle"
              field="practiceHandle"
              value={this.getApp().getCurrentPracticeHandle()}
            />
            {hasRemoteConsole && renderFact('Remote Console Secret')}
            {hasRemoteConsole && (
              <TextField
                {...LITERAL}
                caption="Remote Console IP"
                field="remoteConsoleHost"
                value={this.getRemoteConsoleAddress()}
              />
            )}
          </Form>
        );
      }

      private renderLastError({ raw, message }: LastError): ReactNode {
        return (
          <View style={this.style('lastError')}>
            <TextField caption="Last App Error" value={message} viewOnly multiline />
            <Button caption="Copy To Clipboard" onPress={() => clipboard.copy(raw)} />
          </View>
        );
      }

      /** The page is open to all, but only somebody who is signed in has a menu. */
      override renderPageHeaderBar(): ReactElement | null {
        return super.renderPageHeaderBar({ sideMenu: Boolean(this.getState('currentUser')) });
      }

      override render(): ReactNode {
        const { pageReady, lastError, currentUser } = this.getState();
        if (!pageReady) {
          return super.render(
            <ContainerView layoutContext="main" style={this.style('loading')}>
              <LoadingSpinner size="large" />
            </ContainerView>,
          );
        }
        return super.render(
          <ContainerView layoutContext="main" style={this.style('content')}>
            {this.renderSettings()}
            {lastError && this.renderLastError(lastError)}
            <NavigationButtons vertical>
              <Button caption="Apply" onPress={this.applySettings} />
              {!currentUser && <Button caption="To Login Page" theme="white" onPress={this.openLoginPage} />}
              <Button caption={`Switch App To ${this.getEnvironment()}`} onPress={this.switchEnvironment} />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
