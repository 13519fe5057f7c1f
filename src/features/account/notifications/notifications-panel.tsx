import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { FormValues } from '#/component/forms';
import type { ResolveArgs } from '#/component/store-binding';
import { formatPhoneNumber } from '#/core/domain/contact-details';
import { isPatientUser } from '#/core/domain/roles';
import type { ChannelRecord } from '#/core/records/channel';
import type { ID } from '#/core/records/id';
import { set } from '#/core/utils/records';
import type { TextTermKey } from '#/locales/terms';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { SectionHeading } from '../section-heading';
import {
  activeFieldOf,
  CHANNEL_KINDS,
  type ChannelKind,
  type ChannelRow,
  createChannelRow,
  hasRowChanged,
  readRow,
  targetFieldOf,
  toChannelRows,
} from './channel-rows';
import { DisableNotificationModal } from './disable-notification-modal';
import {
  type NotificationEvents,
  PATIENT_NOTIFICATION_EVENTS,
  PROVIDER_NOTIFICATION_EVENTS,
} from './notification-events';
import { NotificationTypeModal } from './notification-type-modal';
import { notificationsPanelStyles } from './notifications-panel-styles';

/** The events of which nobody is told, by the name of the preference that holds them. */
interface Blacklists {
  physician_notification_blacklist: readonly string[];
  patient_notification_blacklist: readonly string[];
}

type BlacklistName = keyof Blacklists;

const EVENT_LISTS: [
  name: BlacklistName,
  events: NotificationEvents,
  heading: TextTermKey,
  prefix: string,
  selectAllID: string,
][] = [
  [
    'physician_notification_blacklist',
    PROVIDER_NOTIFICATION_EVENTS,
    'notify_me_when',
    'provider',
    'selectAllProviderOptions',
  ],
  [
    'patient_notification_blacklist',
    PATIENT_NOTIFICATION_EVENTS,
    'notify_my_patients',
    'patient',
    'selectAllPatientOptions',
  ],
];

function readBlacklist({ state, selectors }: ResolveArgs, name: BlacklistName): string[] {
  const value = selectors.getUserPreferenceValue<unknown>(state, name, []);
  return Array.isArray(value) ? value.filter((key): key is string => typeof key === 'string') : [];
}

const holdSameEvents = (list: readonly string[], other: readonly string[] = []) =>
  list.length === other.length && list.every((key) => other.includes(key));

/** Waits for all, so that whatever succeeds has been noted before a failure ends the step. */
async function settleAll(calls: Promise<unknown>[]): Promise<void> {
  const outcomes = await Promise.allSettled(calls);
  const failure = outcomes.find((outcome) => outcome.status === 'rejected');
  if (failure) throw failure.reason;
}

/**
 * Where a person is reached, and of what. A provider's changes wait for "Save Changes"; a patient only switches
 * channels, and each switch is sent at once.
 */
export const NotificationsPanel = componentFactory(
  'NotificationsPanel',
  ({ Parent }) =>
    class NotificationsPanel extends Parent {
      override styleSheet = notificationsPanelStyles;
      /** Lists that went through in a save that failed later on. */
      private readonly sentLists = new Map<BlacklistName, readonly string[]>();
      private savedLists: Blacklists | undefined;

      override resolveState(args: ResolveArgs) {
        const { initial, state, selectors } = args;
        const channels = initial ? [...selectors.getDefaultChannels(state), ...selectors.getCustomChannels(state)] : [];
        return {
          ...super.resolveState(args),
          ...this.getState<{ rows: ChannelRow[]; removed: ChannelRow[] } & Blacklists>({
            rows: toChannelRows(channels),
            removed: [],
            physician_notification_blacklist: initial ? readBlacklist(args, 'physician_notification_blacklist') : [],
            patient_notification_blacklist: initial ? readBlacklist(args, 'patient_notification_blacklist') : [],
          }),
          currentUser: selectors.getCurrentUser(state),
        };
      }

      override onFormReferenceSet(): void {
        this.saveInitialFormData();
        this.savedLists = this.getLists();
      }

      private getLists(): Blacklists {
        const { physician_notification_blacklist, patient_notification_blacklist } = this.getState();
        return { physician_notification_blacklist, patient_notification_blacklist };
      }

      private isPatient(): boolean {
        return isPatientUser(this.getState('currentUser'));
      }

      private async keep(row: ChannelRow, stored: ChannelRecord): Promise<void> {
        this.setState(({ rows }) => ({
          rows: rows.map((other) => (other.key === row.key ? { ...other, stored } : other)),
        }));
        await this.getStore().multiDispatchUpdate({ data: { channels: [stored] } });
      }

      async deleteChannelsAction(removed: ChannelRow[]): Promise<void> {
        await settleAll(
          removed.map(async (row) => {
            if (row.stored) await this.ombrixAPI('deleteChannel', { channelID: row.stored.id });
            this.setState((state) => ({ removed: state.removed.filter(({ key }) => key !== row.key) }));
            const { dispatch, actions } = this.getStore();
            if (row.stored) await dispatch(actions.updateChannels([row.stored], true));
          }),
        );
      }

      async createChannelsAction(rows: ChannelRow[], values: FormValues): Promise<void> {
        await settleAll(
          rows.map(async (row) => {
            const channel = { ...readRow(row, values), kind: row.kind, default: false };
            await this.keep(row, await this.ombrixAPI('createChannel', channel));
          }),
        );
      }

      async updateChannelsAction(rows: ChannelRow[], values: FormValues): Promise<void> {
        await settleAll(
          rows.map(async (row) => {
            if (!row.stored) return;
            const { target, is_active } = readRow(row, values);
            const data = { ...row.stored, is_active, ...(!this.isPatient() && { target }) };
            await this.keep(row, await this.ombrixAPI('updateChannel', { data }));
          }),
        );
      }

      async updateBlacklistPreferenceAction(ownerID: ID, name: BlacklistName, value: string[]): Promise<void> {
        const preference = await this.ombrixAPI('updatePreference', { name, ownerID, ownerType: 'User', value });
        await this.getStore().multiDispatchUpdate({ data: { preferences: [preference] } });
      }

      private async saveLists(userID: ID): Promise<void> {
        const lists = this.getLists();
        await settleAll(
          EVENT_LISTS.map(async ([name, events]) => {
            if (this.sentLists.get(name) === lists[name]) return;
            const cleared = events.map(([key]) => key).filter((key) => lists[name].includes(key));
            await this.runDataAction('updateBlacklistPreference', userID, name, cleared);
            this.sentLists.set(name, lists[name]);
          }),
        );
        this.savedLists = lists;
        this.sentLists.clear();
      }

      private hasChanged(values: FormValues): boolean {
        const lists = this.getLists();
        const hasOtherList = EVENT_LISTS.some(([name]) => !holdSameEvents(lists[name], this.savedLists?.[name]));
        const isHalfSaved = this.sentLists.size > 0;
        return hasOtherList || isHalfSaved || this.getState('removed').length > 0 || this.hasFormDataChanged(values);
      }

      async onSaveChanges(): Promise<void> {
        const values = await this.getFormData();
        const { currentUser, rows, removed } = this.getState();
        if (!currentUser || !this.hasChanged(values)) return;

        const added = rows.filter((row) => !row.stored);
        const changed = rows.filter((row) => hasRowChanged(row, values));
        if (removed.length > 0) await this.runDataAction('deleteChannels', removed);
        if (added.length > 0) await this.runDataAction('createChannels', added, values);
        if (changed.length > 0) await this.runDataAction('updateChannels', changed, values);
        await this.saveLists(currentUser.id);
        this.initialFormData = values;
      }

      /** A patient's switch; it goes back when the server does not take it. */
      private async sendSwitch(row: ChannelRow): Promise<void> {
        const values = this.getFormData(false);
        try {
          await this.runDataAction('updateChannels', [row], values);
        } catch (error) {
          const former = {};
          set(former, activeFieldOf(row), Boolean(row.stored?.is_active));
          if (this.canUpdateState()) this.setFormData(former);
          throw error;
        }
      }

      onToggleSwitch(row: ChannelRow, isActive: unknown): unknown {
        const sending = this.isPatient() ? this.sendSwitch(row) : undefined;
        if (!row.isDefault && isActive !== true) {
          const { target } = readRow(row, this.getFormData(false));
          this.pushModal(
            <DisableNotificationModal
              title={this.langTerm('disable_or_remove')}
              notification={row.kind === 'email' ? target : formatPhoneNumber(target)}
              onRemove={() => this.runHandler(() => this.onRemoveNotification(row, sending))}
            />,
          );
        }
        return sending && this.runHandler(() => sending);
      }

      /** A provider's removal waits for the save, a patient's is sent at once. */
      async onRemoveNotification(row: ChannelRow, sending?: Promise<void>): Promise<void> {
        await sending;
        if (this.isPatient()) await this.runDataAction('deleteChannels', [row]);
        this.setState(({ rows, removed }) => ({
          rows: rows.filter(({ key }) => key !== row.key),
          removed: row.stored && !this.isPatient() ? [...removed, row] : removed,
        }));
      }

      showNotificationTypeModal(): void {
        this.pushModal(<NotificationTypeModal onSelect={this.onSelectNotificationType} />);
      }

      onSelectNotificationType(kind: ChannelKind): void {
        this.setState(({ rows }) => ({ rows: [...rows, createChannelRow(kind)] }));
      }

      private setList(name: BlacklistName, list: readonly string[]): void {
        this.setState(
          name === 'physician_notification_blacklist'
            ? { physician_notification_blacklist: list }
            : { patient_notification_blacklist: list },
        );
      }

      updateOptions(name: BlacklistName, key: string): void {
        const list = this.getState(name);
        this.setList(name, list.includes(key) ? list.filter((other) => other !== key) : [...list, key]);
      }

      selectAllOptions(name: BlacklistName, events: NotificationEvents, isTicked: boolean): void {
        this.setList(name, isTicked ? [] : events.map(([key]) => key));
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      renderChannel(row: ChannelRow): ReactNode {
        const { caption, icon, validate } = CHANNEL_KINDS[row.kind];
        const isBusy = this.isWaiting();
        const target = {
          field: targetFieldOf(row),
          caption: this.langTerm(caption),
          icon,
          value: row.stored?.target ?? '',
          canClear: false,
          disabled: isBusy,
          // Patients can't change it here, so it must not stop them either.
          viewOnly: this.isPatient(),
          validate: this.isPatient() ? null : validate,
        };
        return (
          <View key={row.key} style={this.style('channel')} testID={`channel-${row.kind}`}>
            <View style={this.style('switch')}>
              <SwitchField
                field={activeFieldOf(row)}
                tooltip={this.langTerm(caption)}
                eventID={`${row.kind}Notification`}
                testID={`${row.kind}Toggle`}
                value={Boolean(row.stored?.is_active)}
                disabled={isBusy}
                onChange={(isActive) => this.onToggleSwitch(row, isActive)}
              />
            </View>
            <View style={this.style('target')}>
              {row.kind === 'email' ? <EmailField {...target} /> : <PhoneField {...target} />}
            </View>
          </View>
        );
      }

      renderEvents([name, events, heading, prefix, selectAllID]: (typeof EVENT_LISTS)[number]): ReactNode {
        const cleared = this.getState(name);
        return (
          <View key={name} testID={`${prefix}Events`}>
            <SectionHeading>{this.langTerm(heading)}</SectionHeading>
            <CheckBoxField
              skipFormRegistration
              testID={selectAllID}
              caption={this.langTerm('select_all')}
              captionStyle={this.style('selectAll')}
              value={!events.some(([key]) => cleared.includes(key))}
              onChange={(isTicked) => this.selectAllOptions(name, events, isTicked === true)}
            />
            {events.map(([key, caption]) => (
              <CheckBoxField
                key={key}
                skipFormRegistration
                testID={`${key}CheckBox`}
                caption={this.langTerm(caption)}
                value={!cleared.includes(key)}
                onChange={() => this.updateOptions(name, key)}
              />
            ))}
          </View>
        );
      }

      renderProviderParts(): ReactNode {
        const isBusy = this.isWaiting();
        return (
          <>
            <IconButton
              icon="plus-button-narrow"
              eventID="addNotification"
              testID="addNotification"
              caption={this.langTerm('add_notification')}
              containerStyle={this.style('add')}
              disabled={isBusy}
              onPress={this.showNotificationTypeModal}
            />
            {EVENT_LISTS.map(this.renderEvents)}
            <NavigationButtons vertical>
              <Button
                eventID="updateNotificationPrefs"
                testID="saveNotificationChanges"
                caption={this.langTerm('save_changes')}
                disabled={isBusy}
                waiting={isBusy}
                onPress={this.onSaveChanges}
              />
            </NavigationButtons>
          </>
        );
      }

      override render(): ReactNode {
        const isPatient = this.isPatient();
        return super.render(
          <>
            {!isPatient && (
              <AdvancedText style={this.style('description')}>
                {this.langTerm('stay_in_touch_with_your_patients_and_get_notified')}
              </AdvancedText>
            )}
            <SectionHeading>{this.langTerm('notification_preferences')}</SectionHeading>
            <Form ref={this.setFormReference}>{this.getState('rows').map(this.renderChannel)}</Form>
            {!isPatient && this.renderProviderParts()}
          </>,
        );
      }
    },
  PanelBase,
);
