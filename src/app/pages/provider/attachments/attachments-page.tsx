/*
 * Shows the attachments of a visit with an upload button at the foot of the page. The fragment
 * does the uploading: the button opens its dialog through a ref, and the fragment reports start
 * and end through callbacks. These switch the waiting flag, which the button displays. The page is
 * registered in three flows that share one entry.
 */
import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { AttachmentsFragment } from '#/app/components/attachments-fragment/attachments-fragment';
import { Button } from '#/app/components/button/button';
import { ContainerView } from '#/app/components/container-view/container-view';
import { NavigationButtons } from '#/app/components/navigation-buttons/navigation-buttons';
import { pageFactory } from '#/app/pages/page-factory';
import type { PageEntry } from '#/app/pages/page-types';
import { requireVisit } from '#/app/pages/require-visit';
import type { ResolveArgs } from '#/core/component/store-binding';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { InstanceOf } from '#/framework/component/types';

/**
 * flexGrow lets the tiles fill the height that is left, which keeps the button below them.
 */
const attachmentsPageStyles = ombrixStyleFactory('app/pages/provider/attachments/attachments-page', (theme) => ({
  tiles: { flexGrow: 1, padding: theme.DEFAULT_PADDING },
}));

/**
 * The flows below differ just in their area. satisfies checks the shape but keeps the exact types
 * of the literal, and requireVisit runs as willMount in all three.
 */
const entry = { title: { term: 'attachments' }, willMount: requireVisit } satisfies PageEntry;

export const AttachmentsPage = pageFactory(
  'AttachmentsPage',
  {
    styles: attachmentsPageStyles,
    navigation: {
      providerHome: { ...entry, area: 'waitingRoom' },
      visitHistory: { ...entry, area: 'visitHistory' },
      visit: { ...entry, area: 'visit' },
    },
  },
  ({ Parent }) =>
    class AttachmentsPage extends Parent {
      /**
       * Null until the fragment has mounted and again after it unmounts.
       */
      private readonly attachmentsFragment = createRef<InstanceOf<typeof AttachmentsFragment>>();

      override resolveState(args: ResolveArgs) {
        // waiting is seeded with false through getState, and the two upload callbacks change it.
        return { ...super.resolveState(args), ...this.getState({ waiting: false }) };
      }

      /**
       * Opens the dialog without touching waiting, which turns true once the fragment reports a
       * started upload. Before the fragment is mounted, a press does nothing.
       */
      onStartUpload(): void {
        this.attachmentsFragment.current?.openDialog();
      }

      onUploadStarted(): void {
        this.setState({ waiting: true });
      }

      /**
       * The counterpart of onUploadStarted; without it the button would go on waiting.
       */
      onUploadEnded(): void {
        this.setState({ waiting: false });
      }

      override render(): ReactNode {
        // The fragment's own upload controls are off because the button below takes their place.
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('tiles')}>
              <AttachmentsFragment
                ref={this.attachmentsFragment}
                showEmptyMessage
                showUploadControls={false}
                onUploadStarted={this.onUploadStarted}
                onUploadEnded={this.onUploadEnded}
              />
            </View>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('upload')}
                eventID="uploadAttachment"
                waiting={this.getState('waiting')}
                onPress={this.onStartUpload}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
