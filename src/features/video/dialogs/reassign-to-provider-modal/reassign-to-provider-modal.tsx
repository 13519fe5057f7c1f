import type { ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import type { UserRecord } from '#/core/records/user';
import { TextField } from '#/ui/fields/text/text-field';
import { ProviderRow } from '#/ui/people/provider-row/provider-row';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { ConfirmModal, type ConfirmModalProps } from '#/ui/toolkit/dialogs/confirm-modal/confirm-modal';
import type { DialogButtons, DialogPress, GenericModalProps } from '#/ui/toolkit/dialogs/generic-modal/dialog-types';
import type { CloseOutcome, ModalResult } from '#/ui/toolkit/dialogs/modal/modal-result';
import { List } from '#/ui/toolkit/lists/list/list';
import type { ListItemInfo } from '#/ui/toolkit/lists/list/list-props';
import { MessageRow } from '#/ui/toolkit/lists/message-row/message-row';
import { reassignToProviderModalStyles } from './reassign-to-provider-modal-styles';

export interface ReassignResult extends ModalResult {
  selectedProvider: UserRecord;
}

export interface ReassignToProviderModalProps extends ConfirmModalProps {
  /** Answering false, or failing, keeps the modal open. */
  onAssign?: (result: ReassignResult) => unknown;
}

interface Search {
  text: string;
  providers: UserRecord[];
  status: 'loading' | 'partial' | 'complete' | 'failed';
  failure?: string;
}

const PAGE_SIZE = 20;
const TYPING_PAUSE_MS = 500;

/** Picks, of the providers who offer the current visit's type, the one who takes the patient over. */
export const ReassignToProviderModal = componentFactory(
  'ReassignToProviderModal',
  ({ Parent }) =>
    class ReassignToProviderModal extends Parent {
      declare readonly props: ReassignToProviderModalProps;
      static defaultProps: Partial<GenericModalProps> = {
        title: { term: 'search_for_a_provider_to_assign_the_patient' },
        allowScrolling: false,
      };
      override styleSheet = reassignToProviderModalStyles;
      /** The reminder to choose goes with the choice, or with the dialog. */
      private removeReminder?: () => void;

      override resolveState(args: ResolveArgs) {
        const { state, selectors } = args;
        return {
          ...super.resolveState(args),
          ...this.getState<{ search: Search; selectedProvider?: UserRecord }>({
            search: { text: '', providers: [], status: 'loading' },
            selectedProvider: undefined,
          }),
          visitTypeID: selectors.getCurrentVisitTypeID(state),
          currentProviderID: selectors.getCurrentVisitProviderID(state),
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        this.runHandler(() => this.loadProviders(''));
        this.addCleanup(() => this.removeReminder?.());
      }

      /** Loads the page after the given providers. An answer that a newer search has overtaken is dropped. */
      private async loadProviders(text: string, providers: UserRecord[] = []): Promise<void> {
        const search: Search = { text, providers, status: 'loading' };
        const finish = (outcome: Partial<Search>) => {
          if (this.getState('search') === search) this.setState({ search: { ...search, ...outcome } });
        };
        this.setState({ search });
        try {
          const { data } = await this.ombrixAPI('getVisitTypeMemberships', {
            visitTypeID: this.getState('visitTypeID'),
            search: text,
            unavailable: true,
            offset: providers.length,
            limit: PAGE_SIZE,
          });
          finish({
            providers: [...providers, ...data.users],
            status: data.users.length < PAGE_SIZE ? 'complete' : 'partial',
          });
        } catch (error) {
          finish({ status: 'failed', failure: this.getErrorMessage(error) });
        }
      }

      async loadMore(): Promise<void> {
        const { text, providers, status } = this.getState('search');
        if (status === 'partial' || status === 'failed') await this.loadProviders(text, providers);
      }

      onSearchChange(text: string | null | undefined): void {
        // Nobody is assigned whom the list no longer shows.
        this.setState({ selectedProvider: undefined });
        this.delay(() => this.loadProviders(text?.trim() ?? ''), TYPING_PAUSE_MS, 'search');
      }

      onProviderSelect(selectedProvider: UserRecord): void {
        this.removeReminder?.();
        this.setState({ selectedProvider });
      }

      async onAssign(press: DialogPress): CloseOutcome {
        const selectedProvider = this.getState('selectedProvider');
        if (selectedProvider) return this.close({ ...press, eventName: 'onAssign', result: 1, selectedProvider });
        this.removeReminder = this.showToastError(this.langTerm('please_select_a_provider_first'), undefined, true);
        return false;
      }

      override getButtons(): DialogButtons {
        return super.getButtons(
          { caption: this.langTerm('cancel'), testID: 'reassignToProviderModalCancel' },
          {
            caption: this.langTerm('assign'),
            testID: 'assignToProviderModalConfirm',
            theme: 'default',
            onPress: this.onAssign,
          },
        );
      }

      renderProviderRow({ item: provider, index }: ListItemInfo<UserRecord>): ReactNode {
        const isSelected = provider.id === this.getState('selectedProvider')?.id;
        return (
          <ProviderRow
            index={index}
            provider={provider}
            hideCopayAmount
            hidePracticeName
            selected={isSelected}
            rightIcon={isSelected ? 'check' : null}
            style={this.style(isSelected && 'selectedRow')}
            onSelect={() => this.onProviderSelect(provider)}
          />
        );
      }

      private renderStatus(isEmpty: boolean): ReactNode {
        const { status, failure } = this.getState('search');
        if (status === 'loading') return <MessageRow waiting />;
        if (status !== 'failed') return isEmpty ? <MessageRow message={this.langTerm('no_items_found')} /> : null;
        return (
          <>
            <MessageRow message={failure} />
            <Button type="link" caption={this.langTerm('try_again')} onPress={this.loadMore} />
          </>
        );
      }

      override getContent(): ReactNode {
        const { search, currentProviderID } = this.getState();
        const others = search.providers.filter(({ id }) => id !== currentProviderID);
        return (
          <>
            <View style={this.style('search')}>
              <TextField
                caption={this.langTerm('enter_provider_name')}
                autoCorrect={false}
                onChange={this.onSearchChange}
              />
            </View>
            <View style={this.style('results')}>
              <List<UserRecord>
                style={this.style('list')}
                keyboardShouldPersistTaps="handled"
                data={others}
                renderItem={this.renderProviderRow}
                renderFooter={() => this.renderStatus(others.length === 0)}
                onEndReached={search.status === 'partial' ? this.loadMore : undefined}
              />
            </View>
          </>
        );
      }
    },
  ConfirmModal,
);
