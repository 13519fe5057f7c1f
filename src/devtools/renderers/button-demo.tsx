import { View } from 'react-native';
import { Stack } from '#/devtools/demo-layout';
import type { DemoRenderer } from '#/devtools/demo-renderer';
import { Button } from '#/ui/toolkit/buttons/button/button';
import type { ButtonContentRenderer } from '#/ui/toolkit/buttons/button/button-props';
import { IconButton } from '#/ui/toolkit/buttons/icon-button/icon-button';
import { AdvancedText } from '#/ui/toolkit/text/advanced-text/advanced-text';

const TYPES = ['button', 'link'] as const;
const THEMES = ['default', 'white', 'dark', 'cancel', 'error'];
const VARIANTS = [
  {},
  { leftIcon: 'chat-bubble' },
  { rightIcon: 'camera' },
  { leftIcon: 'chat-bubble', rightIcon: 'camera' },
  { waiting: true, caption: 'Some really long caption' },
  { waiting: true, caption: 'Some really long caption', focussed: true },
] as const;

const pressWait = () => new Promise((resolve) => setTimeout(resolve, 1500));

const renderInjected: ButtonContentRenderer = (record, button) =>
  button.renderDefaultContent({
    ...record,
    children: <AdvancedText style={{ color: 'white' }}> [injected]</AdvancedText>,
  });

export const renderButtonDemo: DemoRenderer = (page) => (
  <Stack>
    <View style={page.style('onWhite', 'center', 'defaultPadding')}>
      <IconButton
        caption="Test Icon Button"
        icon="plus"
        radius={100}
        border={1}
        activeOpacity={1}
        onPress={pressWait}
      />
    </View>
    <Button caption="Custom Render">{renderInjected}</Button>
    {TYPES.flatMap((type) =>
      THEMES.map((theme) => (
        <Stack
          key={`${theme} ${type}`}
          style={page.style('defaultPadding', {
            backgroundColor: page.styleProp(theme === 'white' ? 'GREY04_COLOR' : 'GREY01_COLOR'),
          })}
        >
          {VARIANTS.map((variant, position) => (
            <Button
              key={position}
              type={type}
              theme={theme}
              caption={`${theme} ${type}`}
              onPress={pressWait}
              {...variant}
            />
          ))}
        </Stack>
      )),
    )}
  </Stack>
);
