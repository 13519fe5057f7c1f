import { getLoggableFacts } from '#/api/loggable-facts';
import { isKnownToBe, toAvailability } from '#/core/domain/availability';
import { isAttendeeUser, isPatientUser } from '#/core/domain/roles';
import {
  isVisitActiveOrPending,
  isVisitOpenToAll,
  isVisitScheduled,
  isVisitUpcoming,
} from '#/core/domain/visit-states';
import type { AttachmentRecord } from '#/core/records/attachment';
import type { ID } from '#/core/records/id';
import type { UserRecord } from '#/core/records/user';
import type { VisitRecord } from '#/core/records/visit';
import { SessionEndedError } from '#/core/session-ended-error';
import { DEFAULT_LOCALE, langTerm } from '#/locales/terms';
import { noteNews, reload, storeNews } from '#/store/reload';
import { catchUpOnPractice, forgetPracticeNews } from '../catch-up';
import { type Payload, presentFields } from '../payload';
import { fetchVisit, getHeldVisit, loadVisit } from '../visit-event';
import { ChannelBase } from './channel-base';

/** What happens in a practice. Every member hears all of it, and picks out what concerns them. */
export class PracticeChannel extends ChannelBase {
  start(): void {
    this.createEventBinding('visitStateChanged', (event) => this.visitStateChanged(event));
    this.createEventBinding('visitPhysicianChanged', (event) => this.visitPhysicianChanged(event));
    this.createEventBinding('visitAttachmentAdded', (event) => this.visitAttachmentAdded(event));
    this.createEventBinding('visitAttachmentRemoved', (event) => this.visitAttachmentRemoved(event));
    this.createEventBinding('providerAvailabilityChanged', (event) => this.providerAvailabilityChanged(event), {
      preventDuplicates: (event) => `${event.id('physician_id')}:${event.flag('is_available')}`,
    });
    this.onSubscribed(() => catchUpOnPractice(this.app), { preventDuplicates: () => 'practice' });
  }

  override stop(): void {
    super.stop();
    forgetPracticeNews(this.app);
  }

  private visitStateChanged(event: Payload) {
    if (this.concernsMe(event)) return loadVisit(this.app, event);
    const state = event.text('to_state');
    noteNews(this.app, event, { visits: [{ id: event.id('visit_id'), ...presentFields({ state }) }] });
    if (isVisitScheduled(state)) this.app.emit('appointmentPlaced');
    return undefined;
  }

  private concernsMe(event: Payload): boolean {
    if (getHeldVisit(this.app, event.id('visit_id'))) return true;

    const { state } = this;
    const { getCurrentUser, getCurrentVisit, getDependents, getGuarantorAndDependents, getMasterUserID } =
      this.store.selectors;
    const user = getCurrentUser(state);
    // The whole account, since a guarantor may be acting for one dependent just now.
    const family = [user, ...getDependents(state), ...getGuarantorAndDependents(state, getMasterUserID(state))];
    const isMine = (field: string) => family.some((member) => member && member.id === event.id(field));

    if (isAttendeeUser(user)) return getCurrentVisit(state)?.patient_id === event.id('patient_id');
    if (isPatientUser(user)) return isMine('patient_id');
    return event.id('provider_id') === undefined || isMine('provider_id');
  }

  private async visitPhysicianChanged(event: Payload): Promise<void> {
    const visit = getHeldVisit(this.app, event.id('visit_id'));
    const providerID = event.id('preferred_physician_id');
    const isUnassigned = event.fields.preferred_physician_id === null;
    if (!visit) this.app.emit('appointmentPlaced');
    if (providerID === undefined && !isUnassigned) return;
    const visits = [{ id: visit?.id ?? event.id('visit_id'), preferred_physician_id: providerID ?? null }];
    if (!visit) return noteNews(this.app, event, { visits });
    // What no event tells: an appointment may have got another hour with it, and who is handed over from a call no
    // longer waits for anybody.
    const isHandedOver = isVisitOpenToAll(visit) && isVisitActiveOrPending(visit);
    if ((isVisitUpcoming(visit) || isHandedOver) && (await fetchVisit(this.app, visit.id))) return;

    const loading = this.loadProvider(visit, providerID);
    // The change shows also when its provider can't be loaded, which then is tried again.
    await loading.catch((error: unknown) => {
      if (error instanceof SessionEndedError) throw error;
    });
    if (getHeldVisit(this.app, visit.id)) await storeNews(this.app, event, { visits });
    await loading;
  }

  private async loadProvider({ id: visitID, visit_type_id }: VisitRecord, providerID: ID | undefined): Promise<void> {
    if (!providerID || !visit_type_id || this.store.selectors.getUser(this.state, providerID)) return;
    const visitTypeAndProviderComboIDs = [{ visit_type_id, provider_id: providerID }];
    const api = this.app.getAPI().ombrixAPI;
    try {
      await reload(this.app, async () => (await api.getVisitTypeMemberships({ visitTypeAndProviderComboIDs })).data);
    } catch (error) {
      if (error instanceof SessionEndedError) throw error;
      const ids = { visitID, preferredProviderID: providerID };
      console.error('Error loading provider for visit: ', ids, getLoggableFacts(error));
      throw error;
    }
  }

  private visitAttachmentAdded(event: Payload): void {
    this.changeAttachments(event, (attachments, blob_id) =>
      attachments.some((attachment) => attachment.blob_id === blob_id)
        ? attachments
        : [...attachments, { ...event.record('attachment').fields, blob_id }],
    );
  }

  private visitAttachmentRemoved(event: Payload): void {
    this.changeAttachments(event, (attachments, blobID) => attachments.filter(({ blob_id }) => blob_id !== blobID));
  }

  private changeAttachments(event: Payload, change: (list: AttachmentRecord[], blobID: string) => AttachmentRecord[]) {
    const visit = getHeldVisit(this.app, event.id('visit_id'));
    const blobID = event.record('attachment').text('blob_id');
    if (!visit || !blobID) return;
    const attachments = change(visit.attachments ?? [], blobID);
    if (attachments === visit.attachments) return;
    void storeNews(this.app, event, { visits: [{ id: visit.id, attachments }] });
  }

  private providerAvailabilityChanged(event: Payload): void {
    const provider = this.store.selectors.getStoredUser(this.state, event.id('physician_id'));
    const is_available = event.flag('is_available');
    if (!provider || is_available === undefined) return;
    const users = [{ id: provider.id, ...toAvailability(is_available) }];
    if (isKnownToBe(provider, is_available)) return noteNews(this.app, event, { users });
    void storeNews(this.app, event, { users });
    if (!is_available && this.isBeingRequestedNow(provider)) this.showProviderOffline(provider);
  }

  private isBeingRequestedNow(provider: UserRecord): boolean {
    const { providerID, scheduledAt } = this.state.data.session.visit;
    if (providerID !== provider.id || scheduledAt || this.store.selectors.getCurrentVisit(this.state)) return false;
    return this.app.getNavigationService().getCurrentFlow() === 'requestVisit';
  }

  private showProviderOffline(provider: UserRecord): void {
    const locale = this.app.getLocale() ?? DEFAULT_LOCALE;
    const name = provider.full_name_with_prefix || 'your provider';
    this.app.showAlertModal({
      title: langTerm(locale, 'provider_offline'),
      message: langTerm(locale, 'sorry_provider_not_available_select_different_provider', { name }),
      onClose: async () => {
        // Called away to a visit meanwhile.
        if (!this.isBeingRequestedNow(provider)) return;
        await this.store.dispatch(this.store.actions.resetSessionVisit());
        await this.app.getNavigationService().navigateTo({ flow: 'requestVisit', reset: true });
      },
    });
  }
}
