import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import '../theme/tesk_theme';
import { showDatePicker } from './show_date_picker';

const getWheel = (unit: string) => screen.getByRole('listbox', { name: unit });
const getButton = (name: string) => screen.getByRole('button', { name });

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 4, 15, 20) });
  await showTestPage(() => 'Page');
  return () => {
    vi.useRealTimers();
  };
});

async function open(initialDate?: Date) {
  const onPicked = vi.fn();
  void showDatePicker(initialDate).then(onPicked);
  await expect.poll(() => appNavigator.top?.hasEntered).toBe(true);
  return onPicked;
}

/** Turns a wheel until this row is in the middle, and waits for it to rest. */
async function turnTo(unit: string, row: string) {
  const option = getWheel(unit).getByRole('option', { name: row, exact: true });
  option.element().scrollIntoView({ block: 'center', behavior: 'instant' });
  await expect.element(option).toHaveAttribute('aria-selected', 'true');
}

test('the days fit the month, and none lies after today', async () => {
  const onPicked = await open(new Date(2023, 2, 31));
  await turnTo('月', '2月');
  await turnTo('年', '2020年');
  await expect.element(getWheel('日')).toHaveTextContent(/28日29日$/);
  await turnTo('月', '12月');
  await turnTo('日', '31日');
  await turnTo('年', '2024年');
  await expect.element(getWheel('月')).toHaveTextContent(/4月5月$/);
  await expect.element(getWheel('日')).toHaveTextContent(/14日15日$/);
  await getButton('确认').click();
  expect(onPicked).toHaveBeenCalledExactlyOnceWith(new Date(2024, 4, 15));
});

test('it starts with today, keeps what is confirmed while a wheel turns, and can be left', async () => {
  const onPicked = await open();
  const wheel = getWheel('年').element();
  wheel.scrollTo({ top: 0, behavior: 'instant' });
  (getButton('确认').element() as HTMLElement).click();
  await expect.poll(() => onPicked).toHaveBeenCalledWith(new Date(2000, 4, 15));

  const onLeft = await open(new Date(1990, 0, 1));
  await expect
    .element(getWheel('年').getByRole('option', { selected: true }))
    .toHaveTextContent('2000年');
  await getButton('取消').click();
  await expect.poll(() => onLeft).toHaveBeenCalledWith(undefined);
});

test('a mouse turns a wheel as a finger does, and does not pull the sheet away', async () => {
  await open();
  const sheet = appNavigator.top;
  const wheel = getWheel('年');
  const send = (type: string, clientY: number) =>
    wheel.element().dispatchEvent(
      new PointerEvent(type, {
        bubbles: true,
        isPrimary: true,
        pointerId: 1,
        pointerType: 'mouse',
        buttons: 1,
        clientY,
      }),
    );
  send('pointerdown', 600);
  send('pointermove', 685);
  send('pointerup', 685);
  await expect.element(wheel.getByRole('option', { selected: true })).toHaveTextContent('2022年');
  expect(sheet?.isOpen).toBe(true);
});

test('large text has its rows to itself, and the wheels turn as ever', async () => {
  const { style } = document.documentElement;
  style.setProperty('--text-scale', '2');
  onTestFinished(() => void style.removeProperty('--text-scale'));
  const onPicked = await open();
  for (const row of screen.getByRole('option').elements()) {
    expect(row.scrollHeight, String(row.textContent)).toBe(row.clientHeight);
  }
  await turnTo('年', '2001年');
  await getButton('确认').click();
  expect(onPicked).toHaveBeenCalledExactlyOnceWith(new Date(2001, 4, 15));
});
