import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { ID } from '#/core/records/id';
import { settleAll } from '#/core/utils/promises';
import type { TextTermKey } from '#/locales/terms';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { SectionHeading } from '../section-heading';
import {
  type NotificationEvents,
  PATIENT_NOTIFICATION_EVENTS,
  PROVIDER_NOTIFICATION_EVENTS,
} from './notification-events';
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

const holdSameEvents = (list: readonly string[], other: readonly string[] | undefined) =>
  list.length === other?.length && list.every((key) => other.includes(key));

/** The lower layer of `NotificationsPanel`: of which events a provider, and the provider's patients, are told. */
export const EventListsLayer = componentFactory(
  'EventListsLayer',
  ({ Parent }) =>
    class EventListsLayer extends Parent {
      override styleSheet = notificationsPanelStyles;
      /** As the server holds them. One that was sent without an answer is missing. */
      private readonly storedLists = new Map<BlacklistName, readonly string[]>();

      override resolveState(args: ResolveArgs) {
        const read = (name: BlacklistName) => (args.initial ? readBlacklist(args, name) : []);
        return {
          ...super.resolveState(args),
          ...this.getState<Blacklists>({
            physician_notification_blacklist: read('physician_notification_blacklist'),
            patient_notification_blacklist: read('patient_notification_blacklist'),
          }),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        for (const [name] of EVENT_LISTS) this.storedLists.set(name, this.getState(name));
      }

      async updateBlacklistPreferenceAction(ownerID: ID, name: BlacklistName, value: string[]): Promise<void> {
        const preference = await this.ombrixAPI('updatePreference', { name, ownerID, ownerType: 'User', value });
        await this.getStore().multiDispatchUpdate({ data: { preferences: [preference] } });
      }

      async saveLists(userID: ID): Promise<void> {
        await settleAll(
          EVENT_LISTS.map(async ([name, events]) => {
            const list = this.getState(name);
            // Another device may have changed one that was left alone here.
            if (holdSameEvents(list, this.storedLists.get(name))) return;
            this.storedLists.delete(name);
            const cleared = events.map(([key]) => key).filter((key) => list.includes(key));
            await this.runDataAction('updateBlacklistPreference', userID, name, cleared);
            this.storedLists.set(name, list);
          }),
        );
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

      renderEventLists(): ReactNode {
        return EVENT_LISTS.map(this.renderEvents);
      }
    },
  PanelBase,
);
