/*
 * Draws two groups of round buttons over the video and fades them when they have been left alone
 * for a while. Descriptions of the buttons are built from the call's state on each render, and one
 * method turns them into icon buttons. Visibility is held twice: controlsVisible in the state says
 * what is wanted, and one animated value carries the opacity. Button presses, key focus, mounting
 * and the start of the visit all lead to showControls. The camera and microphone switches don't
 * touch the devices here but change the user's own attendee record.
 */
import type { ReactNode } from 'react';
import { Animated, Platform } from 'react-native';
import type { ResolveArgs } from '#/component/store-binding';
import type { IconName } from '#/core/icons/icon-map';
import type { VisitAttendeeRecord } from '#/core/records/visit-attendee';
import type { TextTermKey } from '#/locales/terms';
import { inputFocus } from '#/phone/screen/input-focus';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { keepCallNote } from '#/ui/visits/joined-call';
import { Absence } from './absence';

const CONTROLS_LINGER = 2000;

/**
 * What sets one button apart from another. Colours and size that are left out get their theme
 * values in renderMobileControlButton.
 */
interface ControlButton {
  testID: string;
  /** The test id unless given. */
  eventID?: string;
  label: TextTermKey;
  icon: IconName;
  iconSize?: number;
  color?: string;
  backgroundColor?: string;
  onPress: () => unknown;
}

/** The round buttons over the video. They fade, and any touch brings them back. */
export class Controls extends Absence {
  /**
   * Starts at 1 to agree with controlsVisible, which starts as true. If they disagreed, the early
   * return in fadeControls would leave the wrong opacity in place.
   */
  private readonly _controlsOverlayAnimation = new Animated.Value(1);
  /**
   * True while the keyboard focus is inside the controls, which keeps them from fading.
   */
  private isWalkedByKeys = false;

  override resolveState(args: ResolveArgs) {
    return { ...super.resolveState(args), ...this.getState({ controlsVisible: true }) };
  }

  override componentMounted(): void {
    super.componentMounted();
    this.showControls();
    // An animation still running at that moment would otherwise go on after the component is gone.
    this.addCleanup(() => this._controlsOverlayAnimation.stopAnimation());
  }

  /** The call brings buttons of its own, which nobody would otherwise know of. */
  override onActiveVisit(): void {
    super.onActiveVisit();
    this.showControls();
  }

  showControls(): void {
    this.fadeControls(true);
    // The flag is read when the delay ends, not when it starts. With the focus inside, the call
    // asks for true and so changes nothing.
    this.delay(() => this.fadeControls(this.isWalkedByKeys), CONTROLS_LINGER, 'hideControls');
  }

  /** Nobody can follow a focus that is on a faded button. */
  private onKeyFocus(isInside: boolean): void {
    // A focus that leaves without having entered by key is ignored, so it doesn't bring faded
    // buttons back. A real departure calls showControls, which gives the buttons their usual time
    // before they fade.
    if (!isInside && !this.isWalkedByKeys) return;
    this.isWalkedByKeys = isInside;
    this.showControls();
  }

  private fadeControls(controlsVisible: boolean): void {
    // Touches often come while the buttons are already visible, and this spares a render and an
    // animation each time.
    if (controlsVisible === this.getState('controlsVisible')) return;
    // Set at once, although the opacity takes its time. A touch in the middle of fading out
    // therefore counts as a change and turns the fade around.
    this.setState({ controlsVisible });
    // A new timing on the same value stops the one before it and goes on from the opacity reached.
    // The native driver doesn't exist on the web.
    Animated.timing(this._controlsOverlayAnimation, {
      toValue: controlsVisible ? 1 : 0,
      duration: this.getAnimationDuration(),
      easing: this.styleProp('DEFAULT_ANIMATION_EASING'),
      useNativeDriver: Platform.OS !== 'web',
    }).start();
  }

  /** Without access there is nothing to switch, so the press asks for it. */
  private switchDevice(hasAccess: boolean, properties: Partial<VisitAttendeeRecord>): void {
    if (!hasAccess) return this.askForAccessAgain();
    this.updateAttendeeProperties([this.getState('currentUserID')], properties);
    // Not awaited, so the switch doesn't wait for the note.
    void keepCallNote(this.getStore());
  }

  /**
   * Permission alone is not enough, as a device may have no camera. The microphone button asks for
   * hasPermissions alone.
   */
  private canFilm(): boolean {
    return this.getState('hasPermissions') && this.getState('hasCamera');
  }

  private getControlButtons(): ControlButton[] {
    const { currentUserAttendee: own, isPatient, isProvider, isQuickVisit, isLive, hasPermissions } = this.getState();
    // Shows both devices as off whatever the record says: without permission, or for a patient
    // whose own record has sipActive set.
    const isCutOff = !hasPermissions || (isPatient && own?.sipActive);
    // What the buttons show can differ from the record. With permission, no camera and nothing
    // muted, the video shows as off and the microphone as on.
    const [videoOff, audioOff] = [isCutOff || !this.canFilm() || own?.muteVideo, isCutOff || own?.muteAudio];
    const backgroundColor = this.styleProp('BUTTON_COLOR_ON');

    const buttons: ControlButton[] = [
      {
        testID: 'toggleVideo',
        // Without a record of one's own muteVideo is undefined, so the first press sets it to
        // true. updateAttendeeProperties creates the missing record.
        onPress: () => this.switchDevice(this.canFilm(), { muteVideo: !own?.muteVideo }),
        ...(videoOff
          ? { eventID: 'enableVideo', label: 'enable_video', icon: 'disable-video', backgroundColor }
          : { eventID: 'disableVideo', label: 'disable_video', icon: 'video-camera' }),
      },
      {
        testID: 'toggleMicrophone',
        onPress: () => this.switchDevice(hasPermissions, { muteAudio: !own?.muteAudio }),
        ...(audioOff
          ? { eventID: 'enableMicrophone', label: 'enable_microphone', icon: 'disable-microphone', backgroundColor }
          : { eventID: 'disableMicrophone', label: 'disable_microphone', icon: 'microphone' }),
      },
    ];
    // Before the call is live there is nothing to end, so the two switches stand alone.
    if (!isLive) return buttons;

    if (isProvider && !isQuickVisit) {
      buttons.push({
        testID: 'requeuePatient',
        label: 'requeue_patient',
        icon: 'reque-patient',
        onPress: this.reassignVisit,
      });
    }
    const color = this.styleProp('END_CALL_COLOR');
    buttons.push({ testID: 'endCall', label: 'end_call', icon: 'end-call', color, onPress: () => this.endVisit(true) });
    return buttons;
  }

  private getSideControlButtons(): ControlButton[] {
    const shared = { iconSize: this.styleProp('SIDE_BUTTON_ICON_SIZE'), backgroundColor: 'transparent' };
    // A missing record or direction counts as the front camera, so the first flip asks for 'back'.
    const isBack = this.getState('currentUserAttendee')?.videoSourceDirection === 'back';
    const buttons: ControlButton[] = [
      {
        ...shared,
        testID: 'flipCamera',
        label: 'flip_camera',
        icon: 'flip-camera',
        onPress: () => this.switchDevice(this.canFilm(), { videoSourceDirection: isBack ? 'front' : 'back' }),
      },
    ];
    // The side bar has nothing to show in a quick visit, whose participants aren't loaded.
    if (this.getState('isMultipartyEnabled') && !this.getState('isQuickVisit')) {
      // iconSize comes after the spread and so replaces the shared size.
      buttons.push({
        ...shared,
        testID: 'toggleAttendees',
        label: 'attendees',
        icon: 'attendees',
        iconSize: this.styleProp('ATTENDEES_ICON_SIZE'),
        onPress: () => this.toggleSideBar(),
      });
    }
    return buttons;
  }

  private renderMobileControlButton(button: ControlButton): ReactNode {
    // Defaults fill in for undefined alone: end call brings its own colour but gets
    // BUTTON_COLOR_OFF behind it, while 'transparent' from the side buttons is kept.
    const { color = this.styleProp('MAIN_TEXT_COLOR'), backgroundColor = this.styleProp('BUTTON_COLOR_OFF') } = button;
    // A radius of half the button size makes a circle. Active and inactive colours are equal, so
    // the look depends on the description alone.
    return (
      <IconButton
        key={button.testID}
        testID={button.testID}
        eventID={button.eventID ?? button.testID}
        tooltip={this.langTerm(button.label)}
        icon={button.icon}
        size={button.iconSize ?? this.styleProp('BUTTON_ICON_SIZE')}
        radius={this.styleProp('BUTTON_SIZE') / 2}
        activeOpacity={1}
        activeColor={color}
        inactiveColor={color}
        activeBackgroundColor={backgroundColor}
        inactiveBackgroundColor={backgroundColor}
        style={this.style('controlButton')}
        onPress={() => {
          // A faded button still works, and must show what it did.
          this.showControls();
          // The result is passed on, so IconButton can see a promise if the handler returns one.
          return button.onPress();
        }}
        noNavigatorStateFreezes
      />
    );
  }

  renderControls(aboveWaitingBar: boolean): ReactNode {
    // Both groups use the same value and fade together. Just the opacity changes: the buttons stay
    // mounted and can still take a press or the focus.
    const fade = { opacity: this._controlsOverlayAnimation };
    // One set of handlers serves both groups, so a focus in either keeps both visible.
    const keys = inputFocus.watchKeys(this.onKeyFocus);
    return (
      <>
        <Animated.View
          {...keys}
          testID="callControls"
          style={[this.style('controlsContainer', aboveWaitingBar && 'controlsContainerPending'), fade]}
        >
          {this.getControlButtons().map(this.renderMobileControlButton)}
        </Animated.View>
        <Animated.View {...keys} style={[this.style('sideControlsContainer'), fade]}>
          {this.getSideControlButtons().map(this.renderMobileControlButton)}
        </Animated.View>
      </>
    );
  }
}
