import { screen, userEvent } from '@testing-library/react-native';
import { renderPage } from '#/testing/render-page';
import { pageFactory } from '#/ui/frame/pages/page-factory';

const notice = { pageType: 'notice', next: { page: 'DependentQuestionPage' } } as const;
pageFactory('BillingSuccessPage', { navigation: { account: notice } }, ({ Parent }) => Parent);

const answers: string[] = [];
const question = { pageType: 'question', title: 'Any children?' } as const;
pageFactory(
  'DependentQuestionPage',
  { navigation: { account: question, enrollment: question } },
  ({ Parent }) =>
    class extends Parent {
      override onYes(): void {
        answers.push('yes');
      }

      override onNo(): void {
        answers.push('no');
      }
    },
);

test('a notice goes on to the next page, unless it is told what to do', async () => {
  const onConfirm = jest.fn();
  const { service, navigateTo } = await renderPage({
    flow: 'account',
    page: 'BillingSuccessPage',
    props: { onConfirm, buttonCaption: 'Done' },
  });
  await userEvent.press(screen.getByText('Done'));
  expect(onConfirm).toHaveBeenCalledTimes(1);
  expect(service.getCurrentPage()).toBe('BillingSuccessPage');

  await navigateTo({ page: 'BillingSuccessPage' });
  await userEvent.press(screen.getByText('Okay'));
  expect(await screen.findByText('Yes')).toBeVisible();
});

test('a question hands on each answer, and while waiting shows only its message', async () => {
  const { navigateTo } = await renderPage({ flow: 'enrollment', page: 'DependentQuestionPage' });
  await userEvent.press(screen.getByText('No'));
  await userEvent.press(screen.getByText('Yes'));
  expect(answers).toEqual(['no', 'yes']);

  await navigateTo({ page: 'DependentQuestionPage', props: { waiting: true, loadingMessage: 'Saving' } });
  screen.getByText('Saving');
  expect(screen.queryByText('Yes')).toBeNull();
});
