import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import { ombrixStyleFactory } from '#/core/theme/style-factory';
import type { InstanceOf } from '#/framework/component/types';
import { pageFactory } from '#/ui/frame/pages/page-factory';
import type { PageEntry } from '#/ui/frame/pages/page-types';
import { inVisitFlows } from '#/ui/frame/pages/visit-flows';
import { PatientRow } from '#/ui/people/patient-row/patient-row';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { AttachmentsFragment } from '#/ui/visits/attachments-fragment/attachments-fragment';

const attachmentsPageStyles = ombrixStyleFactory((theme) => ({
  tiles: { flexGrow: 1, padding: theme.DEFAULT_PADDING },
}));

const entry = { title: { term: 'attachments' }, about: 'visit' } satisfies PageEntry;

export const AttachmentsPage = pageFactory(
  'AttachmentsPage',
  {
    styles: attachmentsPageStyles,
    navigation: inVisitFlows(entry),
  },
  ({ Parent }) =>
    class AttachmentsPage extends Parent {
      private readonly attachmentsFragment = createRef<InstanceOf<typeof AttachmentsFragment>>();

      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ waiting: false }),
          patient: args.selectors.getCurrentVisitPatient(args.state),
        };
      }

      onStartUpload(): void {
        this.attachmentsFragment.current?.openDialog();
      }

      onUploadStarted(): void {
        this.setState({ waiting: true });
      }

      onUploadEnded(): void {
        this.setState({ waiting: false });
      }

      override render(): ReactNode {
        const { patient, waiting } = this.getState();
        return super.render(
          <ContainerView layoutContext="main">
            {patient && <PatientRow patient={patient} />}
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
                waiting={waiting}
                onPress={this.onStartUpload}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
);
