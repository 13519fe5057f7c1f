import type { ReactNode } from 'react';
import { Image, View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { PageName } from '#/component/route-names';
import type { ResolveArgs } from '#/component/store-binding';
import { getMediaAsset } from '#/core/assets';
import type { IconName } from '#/core/icons/icon-map';
import { UserCard } from '#/ui/people/user-card/user-card';
import { Button, type ButtonProps } from '#/ui/toolkit/buttons/button/button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { ContainerView } from '#/ui/toolkit/layout/container-view/container-view';
import { LayoutContainer } from '#/ui/toolkit/layout/layout-container/layout-container';
import { VideoChatActions } from '#/ui/visits/video-chat-actions';
import { turnToPatient } from '../pages/turn-to-patient';
import { BasePage } from './base-page';
import { summaryBasePageStyles } from './summary-base-page-styles';

export interface SummaryLink {
  caption: string;
  icon: IconName;
  /** Of the current flow. The link shows only if the app has it. Without one it is a plain line. */
  page?: PageName;
  eventID?: string;
  shouldShow?: boolean;
  beforeNavigate?: () => unknown;
  /** Drawn after the caption. */
  extraText?: ReactNode;
}

export type SummaryButton = Pick<ButtonProps, 'caption' | 'theme' | 'type' | 'isAside' | 'eventID' | 'onPress'>;

const CONTACT_FIELDS = ['email', 'phone'] as const;

/** The base of the pages about one visit or patient: a person's card, the content, then links and buttons. */
export const SummaryBasePage = componentFactory(
  'SummaryBasePage',
  ({ Parent }) =>
    class SummaryBasePage extends Parent {
      static override pagePrefix = 'Summary';
      override styleSheet = summaryBasePageStyles;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        const visit = selectors.getCurrentVisit(state);
        const insuranceModes = selectors.practiceAcceptsInsurance(state) || [];
        return {
          ...super.resolveState(args),
          visit,
          patient:
            selectors.getCurrentVisitPatient(state) ??
            selectors.getSelectedUser(state) ??
            selectors.getVisitWaitingAttendee(state, visit) ??
            selectors.getVisitNewAttendee(state, visit) ??
            selectors.getVisitExistingAttendee(state, visit),
          provider: selectors.getCurrentVisitProvider(state),
          healthRecord: selectors.getCurrentVisitHealthRecord(state),
          user: selectors.getCurrentUser(state),
          isPatient: selectors.isCurrentUserAPatient(state),
          practiceAcceptsInsurance: insuranceModes.some((mode) => mode !== 'required'),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        this.getHealthDocument(this.getState('healthRecord')).catch((error: unknown) => this.showToastError(error));
      }

      override getMainContextStyle() {
        return this.props.mainContextRoot ?? this.style('pageStyle');
      }

      async onDownloadVisit(): Promise<void> {
        const { visit, isPatient } = this.getState();
        if (visit) await this.downloadVisitSummary(visit, isPatient);
      }

      async onLinkPress({ page, beforeNavigate }: SummaryLink): Promise<void> {
        if (!page) return;
        await beforeNavigate?.();
        await this.navigateTo({ page });
      }

      /** For a link to the patient's chart. */
      openPatient(): Promise<void> {
        return turnToPatient(this, this.getState('patient')?.id ?? null);
      }

      /** True puts the provider's card in the place of the patient's. */
      showsProviderCard(): boolean {
        return false;
      }

      getPageLinks(): SummaryLink[] {
        return [];
      }

      getPageButtons(): SummaryButton[] {
        return [];
      }

      getDownloadButton(): SummaryButton {
        return {
          isAside: true,
          caption: this.langTerm('download'),
          eventID: 'download',
          onPress: this.onDownloadVisit,
        };
      }

      private renderLink(link: SummaryLink): ReactNode {
        return (
          <Button
            key={link.caption}
            theme="white"
            caption={link.caption}
            eventID={link.eventID ?? 'summaryLink'}
            leftIcon={link.icon}
            rightIcon={link.page && 'chevron-right'}
            leftIconContainerStyle={this.style('linkIconContainer')}
            rightIconContainerStyle={this.style('chevronIconContainer')}
            internalContainerStyle={this.style('summaryLinkInternalContainer')}
            disabled={this.isWaiting('transition')}
            onPress={() => this.onLinkPress(link)}
          >
            {(record, button) => button.renderDefaultContent({ ...record, children: link.extraText })}
          </Button>
        );
      }

      renderLinks(): ReactNode {
        const flow = this.props.routeInfo?.flow;
        const links = this.getPageLinks().filter(
          ({ page, shouldShow = true }) =>
            shouldShow && (!page || this.getNavigationService().canShowPage({ flow, page })),
        );
        if (links.length === 0) return null;
        return (
          <LayoutContainer
            direction="vertical"
            spacing={1}
            style={this.style('linksContainer')}
            spacerStyle={this.style('linkSpacer')}
          >
            {links.map(this.renderLink)}
          </LayoutContainer>
        );
      }

      renderButtons(): ReactNode {
        return (
          <NavigationButtons vertical style={this.style('buttonsContainer')}>
            {this.getPageButtons().map((button, index) => (
              <Button key={button.eventID ?? index} {...button} disabled={this.isWaiting('transition')} />
            ))}
          </NavigationButtons>
        );
      }

      private renderCard(): ReactNode {
        const { patient, provider, practiceAcceptsInsurance } = this.getState();
        if (this.showsProviderCard()) return <UserCard user={provider} />;
        return <UserCard user={patient} hiddenFields={practiceAcceptsInsurance ? CONTACT_FIELDS : undefined} />;
      }

      override render(children?: ReactNode): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('pageTopBackgroundImgContainer')} aria-hidden>
              <Image
                source={getMediaAsset('chart-background')}
                resizeMode="cover"
                style={this.style('pageTopBackgroundImg')}
              />
            </View>
            <View style={this.style('headerContainer')}>{this.renderCard()}</View>
            {this.getChildren(children)}
            {this.renderLinks()}
            {this.renderButtons()}
          </ContainerView>,
        );
      }
    },
  { parent: BasePage, mixins: [VideoChatActions] },
);
