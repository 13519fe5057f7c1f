import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react';
import { Platform, StatusBar } from 'react-native';
import { Application } from '#/application/application';
import { settings } from '#/core/config/settings';
import { getPracticeHandleFromBranding } from '#/core/domain/branding';
import { forgetFollowedLink } from '#/core/launching-link';
import { hasPendingChanges } from '#/core/pending-changes';
import { Theme } from '#/core/theme/theme';
import { QVContext } from '#/framework/component/host';
import type { InstanceOf } from '#/framework/component/types';
import { appState } from '#/phone/device/app-state';
import { closing } from '#/phone/device/closing';
import { incomingLinks } from '#/phone/links/incoming-links';
import { backButton } from '#/phone/screen/back-button';
import { fonts } from '#/phone/screen/fonts';
import { safeArea } from '#/phone/screen/safe-area';
import { splash } from '#/phone/screen/splash';
import { HeartLoading } from '#/ui/toolkit/indicators/heart-loading/heart-loading';
import { parseBrandingRecord } from './branding-record';
import { readStartValues, type StartValues } from './start-values';
import { checkForUpdates } from './update-check';

type AppReference = RefObject<InstanceOf<typeof Application> | null>;

const branding = parseBrandingRecord(settings.branding);

splash.hold();

function listenToThePhone(app: AppReference): () => void {
  const subscriptions = [
    backButton.onPress(() => app.current?.onBackButtonPress() ?? false),
    incomingLinks.subscribe((link) => void app.current?.handleIntentURI(link)),
    appState.subscribe((isActive) => {
      if (!isActive && hasPendingChanges()) void app.current?.getAPI().analyticsAPI.flushEventQueue();
      // Also on the way back, when the network may have returned.
      void app.current?.getAPI().zemloxAPI.writeUnwrittenChanges();
      if (isActive) app.current?.emit('cameToFront');
    }),
    closing.guard(() => app.current?.getAPI().zemloxAPI.hasUnwrittenChanges() ?? false),
  ];
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe();
  };
}

/** Everything before the `Application`: branding, fonts, the update check and what the device remembers. */
export function RootComponent(): ReactNode {
  const app: AppReference = useRef(null);
  const [context] = useState(() => ({ theme: new Theme(branding) }));
  const [fontsLoaded] = useState(() => fonts.loadFonts().catch(() => console.warn('The fonts could not be loaded')));
  const [stage, setStage] = useState<'reading' | 'updating' | StartValues>('reading');

  useEffect(() => {
    void readStartValues().then(async (values) => {
      const restarts = await checkForUpdates(values.environment, () => {
        splash.hide();
        setStage('updating');
      });
      if (restarts) return;
      void forgetFollowedLink();
      setStage(values);
    });
    // For the developer's console.
    Object.defineProperty(globalThis, 'app', { configurable: true, get: () => app.current });
    return listenToThePhone(app);
  }, []);

  async function onReady() {
    // A browser swaps a late font in. A phone doesn't, but there the fonts are local files and long since loaded.
    if (Platform.OS !== 'web') await fontsLoaded;
    splash.hide();
  }

  return (
    <QVContext value={context}>
      <safeArea.Frame>
        {/* Already here, so that the window has its lasting height before anything shows. */}
        {Platform.OS === 'android' && <StatusBar hidden />}
        {stage === 'updating' && <HeartLoading />}
        {typeof stage === 'object' && (
          <Application
            {...stage}
            ref={app}
            theme={branding}
            practiceHandle={stage.practiceHandle ?? getPracticeHandleFromBranding(branding)}
            onReady={onReady}
            onError={splash.hide}
          />
        )}
      </safeArea.Frame>
    </QVContext>
  );
}
