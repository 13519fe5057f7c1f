import { createRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { componentFactory } from '#/component/component-factory';
import type { ResolveArgs } from '#/component/store-binding';
import { TypingMemory } from '#/component/typing-memory';
import type { IconName } from '#/core/icons/icon-map';
import type { UserRecord } from '#/core/records/user';
import { escapeHTML } from '#/core/utils/text';
import type { InstanceOf } from '#/framework/component/types';
import type { TextTermKey } from '#/locales/terms';
import { Button } from '#/ui/toolkit/buttons/button/button';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { NavigationButtons } from '#/ui/toolkit/buttons/navigation-buttons/navigation-buttons';
import { chosenButtonState } from '#/ui/toolkit/buttons/touchable/spoken-state';
import { PanelBase } from '#/ui/toolkit/layout/panel-base/panel-base';
import { HTMLEditor } from '#/ui/toolkit/text/html-editor/html-editor';
import { BioGenerator } from './bio-generator';
import { myBioPanelStyles } from './my-bio-panel-styles';
import { UserBio } from './user-bio';

const BIOGRAPHY = 'biography';

const toParagraph = (text: string) => `<p>${escapeHTML(text)}</p>`;

/** A provider's biography: begun by hand or from a few answers, written, and published for patients. */
export const MyBioPanel = componentFactory(
  'MyBioPanel',
  ({ Parent }) =>
    class MyBioPanel extends Parent {
      override styleSheet = myBioPanelStyles;
      private readonly htmlEditor = createRef<InstanceOf<typeof HTMLEditor>>();
      /** It holds text that is not stored yet. */
      private hasUnsavedText = false;

      override resolveState(args: ResolveArgs) {
        const currentUser = args.selectors.getCurrentUser(args.state);
        return {
          ...super.resolveState(args),
          ...this.getState({
            profile: currentUser?.profile?.body ?? '',
            published: currentUser?.profile?.published ?? false,
            generatorMode: false,
            generatorButton: true,
            isEditorReady: false,
          }),
          currentUser,
        };
      }

      override componentMounted(): void {
        super.componentMounted();
        const typed = this.takeBackTyped(BIOGRAPHY, this.getStoredText());
        if (typeof typed === 'string' && !this.getState('published')) this.showText(typed);
      }

      private showText(profile: string): void {
        this.hasUnsavedText = true;
        this.setState({ profile });
      }

      /** A text from another device shows at once, or the next save would undo it. */
      onStateUpdated_currentUser(now: UserRecord | undefined, before: UserRecord | undefined, initial: boolean): void {
        const stored = now?.profile?.body ?? '';
        if (initial || this.hasUnsavedText || this.isWaiting('data') || stored === (before?.profile?.body ?? ''))
          return;
        this.setState({ profile: stored });
      }

      private getStoredText(): string | null | undefined {
        return this.getState('currentUser')?.profile?.body;
      }

      private async storeProfile(id: UserRecord['id'], profile: UserRecord['profile']): Promise<void> {
        await this.getStore(({ dispatch, actions }) => dispatch(actions.updateUsers([{ id, profile }])));
      }

      async saveProfileAction({ id }: UserRecord, body: string, published: boolean): Promise<void> {
        await this.ombrixAPI('saveProfile', { userID: id, profile: body, published });
        await this.storeProfile(id, { body, published });
      }

      async unpublishProfileAction({ id }: UserRecord, body: string): Promise<void> {
        await this.ombrixAPI('unpublishProfile', { userID: id });
        await this.storeProfile(id, { body, published: false });
      }

      /** Without a text from the editor nothing is sent, since that would overwrite the stored one. */
      private async sendText(published: boolean): Promise<string | undefined> {
        const { currentUser } = this.getState();
        const body = this.htmlEditor.current?.value();
        if (body === undefined || !currentUser) return undefined;
        await this.runDataAction('saveProfile', currentUser, body, published);
        this.hasUnsavedText = this.htmlEditor.current?.value() !== body;
        return body;
      }

      async saveProfile(): Promise<void> {
        if ((await this.sendText(false)) === undefined) return;
        this.showToastSuccess(this.langTerm('successfully_updated_information'));
      }

      async togglePublished(): Promise<void> {
        const { currentUser, published, profile } = this.getState();
        if (published) {
          // What the card shows, which may have been published elsewhere since this panel opened.
          const body = currentUser?.profile?.body ?? profile;
          if (currentUser) await this.runDataAction('unpublishProfile', currentUser, body);
          this.setState({ profile: body, published: false, isEditorReady: false });
          return;
        }
        const body = await this.sendText(true);
        if (body === undefined) return;
        this.showToastSuccess(this.langTerm('bio_successfully_published'));
        // The card would take away what has been typed meanwhile.
        if (this.htmlEditor.current?.value() === body) this.setState({ profile: body, published: true });
      }

      updateProfile(text: string): void {
        const profile = toParagraph(text);
        this.noteTyped(BIOGRAPHY, profile, this.getStoredText());
        this.showText(profile);
      }

      toggleGeneratorButton(): void {
        this.setState(({ generatorButton }) => ({ generatorButton: !generatorButton }));
      }

      assistantContinue(): void {
        if (this.getState('generatorButton')) this.setState({ generatorMode: true });
        else this.updateProfile(this.langTerm('write_your_bio_here'));
      }

      onEditorChange(html: string): void {
        this.hasUnsavedText = true;
        this.noteTyped(BIOGRAPHY, html, this.getStoredText());
      }

      onEditorReady(): void {
        this.setState({ isEditorReady: true });
      }

      override renderLoadingSpinner(): ReactNode {
        return null;
      }

      renderPreview(): ReactNode {
        const { currentUser } = this.getState();
        return (
          <>
            {currentUser && <UserBio provider={currentUser} />}
            <NavigationButtons vertical>
              <Button
                eventID="togglePublished"
                testID="togglePublished"
                caption={this.langTerm('unpublish_and_edit')}
                onPress={this.togglePublished}
              />
            </NavigationButtons>
          </>
        );
      }

      renderEditor(): ReactNode {
        const { profile, isEditorReady } = this.getState();
        const isDisabled = !isEditorReady || this.isWaiting('data');
        return (
          <>
            <HTMLEditor
              ref={this.htmlEditor}
              value={profile}
              title={this.langTerm('biography')}
              testID="htmlEditor"
              style={this.style('editor')}
              onReady={this.onEditorReady}
              onChange={this.onEditorChange}
            />
            <NavigationButtons>
              <Button
                theme="white"
                eventID="saveProfile"
                testID="saveProfile"
                caption={this.langTerm('save')}
                disabled={isDisabled}
                onPress={this.saveProfile}
              />
              <Button
                eventID="togglePublished"
                testID="togglePublish"
                caption={this.langTerm('publish')}
                disabled={isDisabled}
                onPress={this.togglePublished}
              />
            </NavigationButtons>
          </>
        );
      }

      renderTile(isSelected: boolean, icon: IconName, caption: TextTermKey, testID: string): ReactNode {
        const [color, ground] = [this.styleProp('MAIN_COLOR'), this.styleProp('MAIN_TEXT_COLOR')];
        const shown = isSelected ? ground : color;
        return (
          <IconButton
            icon={icon}
            caption={this.langTerm(caption)}
            testID={testID}
            {...chosenButtonState(isSelected)}
            activeColor={shown}
            inactiveColor={shown}
            captionColor={shown}
            disabled={isSelected}
            containerStyle={this.style('tile', isSelected && 'selectedTile')}
            onPress={this.toggleGeneratorButton}
          />
        );
      }

      renderAssistant(): ReactNode {
        const { generatorButton } = this.getState();
        return (
          <>
            <View style={this.style('tiles')}>
              {this.renderTile(generatorButton, 'settings', 'begin_bio_generator', 'beginBioGenerator')}
              {this.renderTile(!generatorButton, 'edit', 'write_your_bio', 'writeBio')}
            </View>
            <NavigationButtons vertical>
              <Button testID="continue" caption={this.langTerm('continue')} onPress={this.assistantContinue} />
            </NavigationButtons>
          </>
        );
      }

      private renderMode(): ReactNode {
        const { published, profile, generatorMode } = this.getState();
        if (published) return this.renderPreview();
        if (profile) return this.renderEditor();
        return generatorMode ? <BioGenerator onGenerate={this.updateProfile} /> : this.renderAssistant();
      }

      override render(): ReactNode {
        return super.render(this.renderMode());
      }
    },
  { parent: PanelBase, mixins: [TypingMemory] },
);
