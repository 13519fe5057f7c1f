import { act, screen } from '@testing-library/react-native';
import { createRef, type ReactNode, useContext } from 'react';
import { Text } from 'react-native';
import { QVContext } from '#/framework/component/host';
import type { InstanceOf } from '#/framework/component/types';
import { renderComponent } from '#/testing/render';
import { Paper, type PaperProps } from '#/ui/toolkit/overlays/paper/paper';
import { Overlay } from './overlay';

const overlay = createRef<InstanceOf<typeof Overlay>>();
const inOverlay = (children: ReactNode) => <Overlay ref={overlay}>{children}</Overlay>;
const paper = (id: string, props: PaperProps = {}, text = id) => (
  <Paper key={id} {...props}>
    <Text>{text}</Text>
  </Paper>
);

function getShown() {
  act(() => jest.advanceTimersByTime(1000));
  return screen.queryAllByText(/.+/).map((text) => text.children.join(''));
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a paper is drawn above the content, is updated without disturbing the others, and leaves', () => {
  const onShouldClose = jest.fn();
  const onLeft = jest.fn();
  const page = <Text key="page">page</Text>;
  const toast = paper('toast', { onShouldClose });
  const { rerender } = renderComponent(inOverlay([toast, paper('modal'), page]));
  expect(getShown()).toEqual(['page', 'toast', 'modal']);

  rerender(inOverlay([toast, paper('modal', { onLeft }, 'changed'), page]));
  expect(getShown()).toEqual(['page', 'toast', 'changed']);
  expect(onShouldClose).toHaveBeenCalledTimes(1);

  rerender(inOverlay([toast, page]));
  expect(getShown()).toEqual(['page', 'toast']);
  expect(onLeft).toHaveBeenCalledTimes(1);
});

test('of one group only the latest stays, and a redraw does not bring the other back', () => {
  const papers = (text: string) => [
    paper('first', { popupGroup: 'menu' }, text),
    paper('other', { popupGroup: 'tips' }),
    paper('second', { popupGroup: 'menu' }),
  ];
  const { rerender } = renderComponent(inOverlay(papers('first')));
  rerender(inOverlay(papers('first again')));
  expect(getShown()).toEqual(['other', 'second']);
});

test('closing all spares those that refuse and those that are not ready', () => {
  const papers = (visible: boolean) => [
    paper('menu'),
    paper('toast', { autoClose: false }),
    paper('late', { visible }),
  ];
  const { rerender } = renderComponent(inOverlay(papers(false)));
  act(() => overlay.current?.closeAll());
  rerender(inOverlay(papers(true)));
  expect(getShown()).toEqual(['toast', 'late']);
});

test('the content keeps the context of the place where it was written', () => {
  const Reader = () => <Text>{String(Reflect.get(useContext(QVContext), 'currentMasterLayoutContext'))}</Text>;
  const Modal = () => (
    <QVContext value={{ ...useContext(QVContext), currentMasterLayoutContext: 'modal' }}>
      <Paper>
        <Reader />
      </Paper>
    </QVContext>
  );
  renderComponent(inOverlay(<Modal />));
  expect(getShown()).toEqual(['modal']);
});

test('a modal paper puts out of reach the screens and papers under it, but not those above', () => {
  const under = [<Text key="page">page</Text>, paper('menu'), paper('toast', { style: { zIndex: 1 } })];
  const { rerender } = renderComponent(inOverlay([...under, paper('dialog', { isModal: true }), paper('its menu')]));
  expect(getShown()).toEqual(['toast', 'dialog', 'its menu']);
  rerender(inOverlay(under));
  expect(getShown()).toEqual(['page', 'menu', 'toast']);
});
