import type { ReactNode } from 'react';
import { isFlowName, isPageName } from '#/component/route-names';
import { WaitingRoomPanel } from '#/features/workspace/waiting-room-panel/waiting-room-panel';
import type { EntryArgs, WillMountAnswer } from '#/navigation/route-entry';
import type { PageProps } from '#/ui/frame/base-pages/base-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';

/** A link that needed a sign-in first is taken up again here. */
async function followRedirect({ state, store }: EntryArgs): Promise<WillMountAnswer> {
  const redirect = state.ui.redirectBack;
  if (!redirect) return undefined;
  await store.multiDispatchSet({ ui: { intentParams: redirect.urlParams ?? {}, redirectBack: null } });
  const { flow, page } = redirect;
  if (!isFlowName(flow)) return undefined;
  return { ...redirect, flow, page: isPageName(page) ? page : undefined, reset: true };
}

/** The home of providers and other staff. */
export const WaitingRoomPage = pageFactory(
  'WaitingRoomPage',
  {
    navigation: {
      providerHome: {
        area: 'waitingRoom',
        title: { term: 'waiting_room' },
        firstInFlow: true,
        sideMenuItem: ({ isPatient, isFlow }) => !isPatient && !isFlow('enrollment') && { order: 10, icon: 'clock' },
        openTo: 'staff',
        willMount: followRedirect,
      },
    },
  },
  ({ Parent }) =>
    class WaitingRoomPage extends Parent {
      declare readonly props: PageProps & { areaMode?: string | null };

      onPropUpdated_areaMode(areaMode: string | null | undefined): void {
        if (areaMode) this.toggleSideBar(false, true);
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <WaitingRoomPanel />
          </ContainerView>,
        );
      }
    },
);
