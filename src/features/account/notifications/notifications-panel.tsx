import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { FormValues } from '#/component/forms';
import type { ResolveArgs } from '#/component/store-binding';
import { formatPhoneNumber } from '#/core/domain/contact-details';
import { isPatientUser } from '#/core/domain/roles';
import type { ChannelRecord } from '#/core/records/channel';
import { settleAll } from '#/core/utils/promises';
import { set, sizeOf } from '#/core/utils/records';
import { recordAt } from '#/store/toolkit/collection';
import { EmailField } from '#/ui/fields/email/email-field';
import { Form } from '#/ui/fields/form/form';
import { PhoneField } from '#/ui/fields/phone/phone-field';
import { SwitchField } from '#/ui/fields/switch/switch-field';
import { loadAccount } from '#/ui/people/own-account';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';
import { SectionHeading } from '../section-heading';
import {
  activeFieldOf,
  CHANNEL_KINDS,
  type ChannelKind,
  type ChannelRow,
  createChannelRow,
  getRowChanges,
  readRow,
  targetFieldOf,
  toChannelRows,
  withNewest,
} from './channel-rows';
import { DisableNotificationModal } from './disable-notification-modal';
import { EventListsLayer } from './event-lists-layer';
import { NotificationTypeModal } from './notification-type-modal';
import { notificationsPanelStyles } from './notifications-panel-styles';

/**
 * Where a person is reached, and of what. A provider's changes wait for "Save Changes"; a patient only switches
 * channels, and each switch is sent at once.
 */
export const NotificationsPanel = componentFactory(
  'NotificationsPanel',
  ({ Parent }) =>
    class NotificationsPanel extends Parent {
      override styleSheet = notificationsPanelStyles;
      /** The keys of new rows that were sent. Without an answer, the server may have created them all the same. */
      private readonly sentRows = new Set<string>();

      override resolveState(args: ResolveArgs) {
        const { initial, state, selectors } = args;
        const atOpening = initial
          ? [...selectors.getDefaultChannels(state), ...selectors.getCustomChannels(state)]
          : [];
        return {
          ...super.resolveState(args),
          ...this.getState<{ rows: ChannelRow[]; removed: ChannelRow[] }>({
            rows: toChannelRows(atOpening),
            removed: [],
          }),
          channels: selectors.getMasterUserChannels(state),
          currentUser: selectors.getCurrentUser(state),
        };
      }

      /** A default channel follows the person's own address, which may be changed beside this panel. */
      onStateUpdated_channels(channels: ChannelRecord[]): void {
        this.setState(({ rows }) => ({ rows: rows.map((row) => withNewest(row, channels)) }));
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
            const created = this.sentRows.has(row.key) ? await this.findCreated(channel) : undefined;
            this.sentRows.add(row.key);
            const stored = created
              ? await this.ombrixAPI('updateChannel', { data: { ...created, ...channel } })
              : await this.ombrixAPI('createChannel', channel);
            await this.keep(row, stored);
          }),
        );
      }

      private async findCreated({ kind, target }: Partial<ChannelRecord>): Promise<ChannelRecord | undefined> {
        const { data } = await this.ombrixAPI('getUser', {});
        const shownIDs = this.getState('rows').map(({ stored }) => stored?.id);
        return data.channels?.find(
          (channel) =>
            !channel.default && channel.kind === kind && channel.target === target && !shownIDs.includes(channel.id),
        );
      }

      async updateChannelsAction(rows: ChannelRow[], values: FormValues): Promise<void> {
        // The whole record is sent, and its address may have been changed elsewhere.
        await loadAccount(this);
        await settleAll(
          rows.map(async (row) => {
            if (!row.stored) return;
            const newest = this.getStore(({ state }) => recordAt(state.data.channels, row.stored?.id));
            const data = { ...row.stored, ...newest, ...getRowChanges(row, values) };
            await this.keep(row, await this.ombrixAPI('updateChannel', { data }));
          }),
        );
      }

      async onSaveChanges(): Promise<void> {
        const values = await this.getFormData();
        const { currentUser, rows, removed } = this.getState();
        if (!currentUser) return;

        const added = rows.filter((row) => !row.stored);
        const changed = rows.filter((row) => sizeOf(getRowChanges(row, values)) > 0);
        if (removed.length > 0) await this.runDataAction('deleteChannels', removed);
        if (added.length > 0) await this.runDataAction('createChannels', added, values);
        if (changed.length > 0) await this.runDataAction('updateChannels', changed, values);
        await this.saveLists(currentUser.id);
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
            {this.renderEventLists()}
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
  EventListsLayer,
);
