/*
 * Guides somebody through giving access to camera and microphone: an instruction, then a help
 * video, then a way to reach support. The step number in the state drives it all, as title,
 * buttons, content and the meaning of the cross are derived from it. Links under the first two
 * steps lead forward, and the cross leads back. Phones are sent to their settings, while in a
 * browser the text explains which answer to give. The class doesn't watch for the access itself.
 */
import type { ReactNode } from 'react';
import { Image, Platform, View, type ViewProps } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { getMediaAsset } from '#/core/assets';
import { settings } from '#/core/config/settings';
import { links } from '#/phone/links/links';
import { HelpModal } from '#/ui/frame/help-modal/help-modal';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { Touchable } from '#/ui/toolkit/buttons/touchable/touchable';
import type { DialogButtons, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import { GenericModal } from '#/ui/toolkit/dialogs/generic-modal/generic-modal';
import type { CloseOutcome, ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { Icon } from '#/ui/toolkit/pictures/icon/icon';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { videoPermissionsModalStyles } from './video-permissions-modal-styles';

/**
 * Indexed by the step, so the order must match the branches in getContent: 0 is the instruction, 1
 * the video, 2 the support.
 */
const STEP_TITLES = ['share_your_camera', 'watch_this_video_for_help', 'we_are_here_to_help'] as const;

/** A phone doesn't ask again after two refusals: only its settings give access then. */
const IS_PHONE = Platform.OS !== 'web';

/** Three steps of help for somebody whose camera or microphone is not allowed. */
export const VideoPermissionsModal = componentFactory(
  'VideoPermissionsModal',
  ({ Parent }) =>
    class VideoPermissionsModal extends Parent {
      static defaultProps: Partial<GenericModalProps> = { autoClose: false };
      override styleSheet = videoPermissionsModalStyles;

      /**
       * The step starts at 0. isPatient comes from the store and decides whom the instruction
       * names.
       */
      override resolveState(args: ResolveArgs) {
        return {
          ...super.resolveState(args),
          ...this.getState({ step: 0 }),
          isPatient: args.selectors.isCurrentUserAPatient(args.state),
        };
      }

      /** The cross goes back a step; only on the first does it close. */
      override async onCloseButtonPress(press?: ModalResult): CloseOutcome {
        // From step 2 the cross leads to 1, and from 1 to 0, each time with false as the result so
        // that the dialog stays. On 0 the base class handles the press.
        const step = this.getState('step');
        if (step === 0) return super.onCloseButtonPress(press);
        this.setState({ step: step - 1 });
        return false;
      }

      private getStepTitle(): string {
        // A step outside the list falls back to the first title, so langTerm doesn't get
        // undefined.
        return this.langTerm(STEP_TITLES[this.getState('step')] ?? STEP_TITLES[0]);
      }

      /** The dialog stays until access is given. */
      private async openSettings(): Promise<false> {
        // If the settings can't be opened, the rejection goes on to the caller, and false is not
        // returned.
        await links.openSettings();
        return false;
      }

      override getButtons(): DialogButtons {
        // The first step is the one that speaks of the settings, and just on a phone. Browsers and
        // later steps get an empty list, and their actions sit in the content instead.
        if (!IS_PHONE || this.getState('step') > 0) return [];
        return [{ caption: this.langTerm('open_settings'), testID: 'openSettings', onPress: this.openSettings }];
      }

      /**
       * The accessible name follows the step, like the visible heading.
       */
      override getDialogAttributes(): ViewProps {
        return { role: 'dialog', 'aria-label': this.getStepTitle() };
      }

      /**
       * Takes the target step and doesn't add one to the current step, so a double press can't
       * skip a step.
       */
      private renderNextStepLink(caption: string, eventID: string, step: number): ReactNode {
        return <Button type="link" caption={caption} eventID={eventID} onPress={() => this.setState({ step })} />;
      }

      /** A browser's own question, which may still be open. */
      private renderBrowserInstruction(purpose: string): ReactNode {
        // The nested text keeps the emphasised words in the flow of the sentence. The spaces are
        // written into the strings because JSX drops whitespace around line breaks.
        return (
          <AdvancedText style={this.style('description')}>
            {`${this.langTerm('please_click')} `}
            <AdvancedText style={this.style('emphasis')}>
              {this.langTerm('allow_camera_and_microphone_access')}
            </AdvancedText>
            {` ${purpose}`}
          </AdvancedText>
        );
      }

      private renderInstruction(): ReactNode {
        // Told from the reader's side: a patient reads that the provider can see them, anybody
        // else that the patient can.
        const purpose = this.langTerm(
          this.getState('isPatient') ? 'so_your_provider_can_see_you' : 'so_your_patient_can_see_you',
        );
        return (
          <>
            <Image
              source={getMediaAsset('video-call-setup-permissions')}
              resizeMode="contain"
              style={this.style('picture')}
            />
            {IS_PHONE ? (
              <AdvancedText style={this.style('description')}>
                {`${this.langTerm('allow_camera_and_microphone_in_settings')} ${purpose}`}
              </AdvancedText>
            ) : (
              this.renderBrowserInstruction(purpose)
            )}
            {this.renderNextStepLink(this.langTerm('can_not_see_it'), 'videoHelpCantSeeIt', 1)}
          </>
        );
      }

      /** The video plays outside the app, where it can fill the screen. */
      private renderVideo(): ReactNode {
        const play = () => this.runHandler(() => this.openURL(settings.cameraHelpURL));
        return (
          <>
            <Touchable
              role="link"
              aria-label={this.getStepTitle()}
              activeOpacity={0.7}
              style={this.style('video')}
              onPress={play}
            >
              <Icon icon="play-circle" style={this.style('videoIcon')} />
            </Touchable>
            {this.renderNextStepLink(this.langTerm('still_can_not_see_it'), 'videoHelpStillCantSeeIt', 2)}
          </>
        );
      }

      /**
       * The button pushes the help dialog without closing this one, so the step is not reset by
       * it.
       */
      private renderSupport(): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('description')}>
              {this.langTerm('feel_free_to_get_in_touch_with_us')}
            </AdvancedText>
            <Button
              caption={this.langTerm('contact_support')}
              eventID="videoHelpContactSupport"
              style={this.style('supportButton')}
              onPress={() => this.pushModal(<HelpModal />)}
            />
          </>
        );
      }

      override getContent(): ReactNode {
        // At most one body matches the step. The support step has its icon above the heading,
        // while the other two show their picture below it.
        const step = this.getState('step');
        return (
          <View style={this.style('step')}>
            {step === 2 && <Icon icon="support-help" style={this.style('helpIcon')} />}
            <AdvancedText role="heading" style={this.style('title')}>
              {this.getStepTitle()}
            </AdvancedText>
            {step === 0 && this.renderInstruction()}
            {step === 1 && this.renderVideo()}
            {step === 2 && this.renderSupport()}
          </View>
        );
      }
    },
  GenericModal,
);
