import type { ComponentProps } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { cdp, type Locator, page as screen, userEvent } from 'vitest/browser';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { LoginPage } from './login_page';
import { LoginUI } from './login_ui';

/** What the account component is asked, and what it answers; without an answer the call fails. */
let calls: [method: string, data: unknown][];
/**
 * Keyed by the plugin's method name. A test may replace it between two presses to change the next
 * answer.
 */
let answers: Record<string, object | undefined>;
let isLoggedIn: boolean;
/**
 * The arguments of the tracking calls as JSON, strung together, so that tests can look for a piece
 * of text.
 */
let tracked: string;

beforeEach(() => {
  // Two names with a blank between them. The reviewer's test uses the second, which is found only
  // if the setting is split.
  vi.stubEnv('VITE_REVIEWER_ACCOUNT_NAMES', '5550001111 5550002222');
  calls = [];
  answers = {};
  isLoggedIn = false;
  tracked = '';
  const host = connectTestHost();
  const account = 'zq_account_plugin';
  host.handle(account, (method, args) => {
    // These two are answered directly and stay out of `calls`, so tests can compare `calls` with
    // just the requests they cause.
    if (method === 'isLogin') return isLoggedIn;
    if (method === 'currentAccountInfo') return { uid: '7' };
    const { callbackId, data } = args as { callbackId: number; data: unknown };
    // Recorded before the answer is looked up, so a call that fails is counted too.
    calls.push([method, data]);
    const answer = answers[method];
    if (!answer) throw new Error('The component is broken');
    // The answer doesn't travel as the return value: it comes back as a call of its own, matched
    // to the request by `callbackId`.
    void host.call(account, 'onInvokeCallback', { callbackId, data: answer });
    return null;
  });
  host.handle('zq.flarn.io/userTrack', (_method, args) => {
    tracked += JSON.stringify(args);
  });
  // Vitest runs a function that `beforeEach` returns as the cleanup after the test.
  return () => vi.unstubAllEnvs();
});

const phoneField = screen.getByRole('textbox', { name: '请输入手机号' });
const codeField = screen.getByRole('textbox', { name: '请输入验证码' });
/**
 * A pattern, because the label changes from 获取验证码 to 重新获取(60) while the button stays the same.
 */
const codeButton = screen.getByRole('button', { name: /获取/ });
const nextButton = screen.getByRole('button', { name: '下一步' });

const open = (props: ComponentProps<typeof LoginUI> = {}) =>
  showTestPage(() => <LoginUI {...props} />);

/** Also where the button looks disabled. */
const pressNext = () => nextButton.click({ force: true });

/**
 * Eleven digits, the length that `isValidMobilePhoneNumber` accepts.
 */
const phoneNumber = '13800001234';
/**
 * What requests carry in these two fields when no other service is involved.
 */
const plain = { openId: '', loginType: 0 };

test('a phone number and the code that is sent there log in', async () => {
  // The result outranks the status code: 40024 alone would be told as sending too often, but with
  // result 0 the toast says 发送成功.
  answers = { sendSmsCode: { result: 0, statusCode: 40024 }, loginByMobile: { result: 0 } };
  // '6' takes the path of a plain phone login, so the token is dropped and both requests below
  // carry an empty one.
  await open({ loginType: '6', thirdPartyToken: 'unused' });
  // Checked first because the number is then typed at the keyboard, which reaches whatever has the
  // focus.
  await expect.element(phoneField).toHaveFocus();
  await expect.element(codeField).toBeDisabled();
  await userEvent.keyboard(phoneNumber);
  await hearToast('发送成功', () => codeButton.click());
  await expect.element(codeField).toHaveFocus();

  await userEvent.keyboard('1234');
  await pressNext();
  await expect.poll(() => tracked).toContain('"login_suc"');
  expect(calls).toEqual([
    ['sendSmsCode', { phoneNumber, authCode: '', thirdPartyToken: '', ...plain }],
    ['loginByMobile', { phoneNumber, smsCode: '1234', token: '', ...plain }],
  ]);
  // The home page closes this one as soon as it knows the families.
  await pressNext();
  // Only a toast would show this as text, since in the field it is a placeholder. After a success,
  // pressing again must not ask for a code.
  expect(screen.getByText('请输入验证码').query()).toBeNull();
  await expect.element(nextButton).toHaveAttribute('aria-busy', 'true');
  await expect.element(codeField).toHaveAttribute('aria-invalid', 'false');
  expect(tracked).toContain('"invited":"none"');
  // The phone number ends in 1234 as well, so this one check keeps both the code and the number
  // out of the tracking.
  expect(tracked).not.toContain('1234');
});

test('a phone number is bound to the account of another service', async () => {
  // The plain methods have no answer here, so a request that went the wrong way would fail.
  answers = {
    sendSmsCodeAssociatedThirdParty: { result: 0 },
    thirdPartyAccountAssociatedPhoneNum: { result: 0 },
  };
  await open({ loginType: '3', thirdPartyToken: 'token', openID: 'id' });
  await phoneField.fill(phoneNumber);
  await codeButton.click();
  await codeField.fill('1234');
  await pressNext();
  // The page gets '3' as a string, but the request must carry the number 3.
  const service = { openId: 'id', loginType: 3 };
  await expect
    .poll(() => calls)
    .toEqual([
      [
        'sendSmsCodeAssociatedThirdParty',
        { phoneNumber, authCode: '', thirdPartyToken: 'token', ...service },
      ],
      [
        'thirdPartyAccountAssociatedPhoneNum',
        { phoneNumber, smsCode: '1234', token: 'token', ...service },
      ],
    ]);
});

test('a reviewer logs in by name and password', async () => {
  answers = { loginByUserName: { result: 0 } };
  await open();
  // Ten digits, which would be too short for a phone number. It counts as valid because it is in
  // the list of reviewers.
  await phoneField.fill('5550002222');
  // A reviewer's password has ten characters, so these four send nothing, as the single entry in
  // `calls` shows at the end.
  await codeField.fill('1234');
  await hearToast('请输入手机号', pressNext);
  // Exactly ten characters. The hyphen survives because the code field leaves out blanks only,
  // unlike the phone field.
  await codeField.fill('pass-word1');
  await pressNext();
  const account = { userName: '5550002222', password: 'pass-word1' };
  await expect.poll(() => calls).toEqual([['loginByUserName', account]]);
});

test.each([
  [{ result: 1, statusCode: 40024 }, '发送太频繁啦，请稍后重试'],
  [{ result: 1, statusCode: 51007 }, '发送失败，请检查填写的手机号'],
  [{ result: 1, statusCode: 54001 }, '验证失败'],
  [undefined, '验证码发送失败'],
])('a code that is not sent: %o', async (answer, text) => {
  // In the last row this is undefined: the handler throws, and the text is the one for unknown
  // failures.
  answers = { sendSmsCode: answer };
  await open();
  await phoneField.fill(phoneNumber);
  await hearToast(text, () => codeButton.click());
});

test('a failed login tells why, and waits for another code or number', async () => {
  await open();
  await hearToast('请输入手机号', pressNext);
  await phoneField.fill(phoneNumber);
  // Each row reaches another branch of `describeFailure`. The second also has 50061, but its
  // result 2 is looked at first, so the tip is shown. All four carry a status code, which makes
  // them refusals of the code.
  const failures: [answer: object | undefined, text: string][] = [
    [{ result: 3, statusCode: 3 }, '验证码错误'],
    [{ result: 2, statusCode: 50061, tip: '账号已冻结' }, '登录失败账号已冻结'],
    [{ result: 1, statusCode: 50061 }, '请使用手机号码直接登录'],
    [{ result: 4, statusCode: 401 }, '登录失败401'],
  ];
  for (const [index, [answer, text]] of failures.entries()) {
    answers = { loginByMobile: answer };
    // A different code in each round, from 1230 to 1233, so the refusal of the one before no
    // longer applies and the mark goes away.
    await codeField.fill(`123${index}`);
    await expect.element(codeField).toHaveAttribute('aria-invalid', 'false');
    await hearToast(text, pressNext);
    await expect.element(codeField).toHaveAttribute('aria-invalid', 'true');
    await expect.element(nextButton).toHaveAttribute('aria-busy', 'false');
  }

  // A fifth digit changes nothing.
  await userEvent.type(codeField, '5');
  // `tidy` cuts 12335 back to 1233, which is the value already held, so no change is reported. The
  // code is still the refused one, and pressing sends nothing.
  await hearToast('请输入验证码', pressNext);
  expect(calls).toHaveLength(failures.length);

  await phoneField.fill('13800005678');
  // The code stays marked, but the refusal was for the other number, so the same code may be sent
  // once more.
  await expect.element(codeField).toHaveAttribute('aria-invalid', 'true');
  await pressNext();
  await expect.poll(() => calls).toHaveLength(failures.length + 1);
});

test('a code that nobody has answered is not wrong, and can be sent again', async () => {
  await open();
  await phoneField.fill(phoneNumber);
  await codeField.fill('1234');
  // First the call itself fails, then an answer comes without a status code. Neither says anything
  // about the code, so 1234 stays unmarked and goes out twice.
  for (const answer of [undefined, { result: 1, message: 'No network' }]) {
    answers = { loginByMobile: answer };
    await hearToast('登录失败', pressNext);
    await expect.element(nextButton).toHaveAttribute('aria-busy', 'false');
    await expect.element(codeField).toHaveAttribute('aria-invalid', 'false');
  }
  expect(calls).toHaveLength(2);
});

test('a refusal counts only for the code that it is about', async () => {
  // Holds one function for each login that was begun. Calling it refuses that login, which lets
  // the test choose when the answers come.
  const refusals: (() => void)[] = [];
  const logIn = () => new Promise<boolean>((resolve) => refusals.push(() => resolve(false)));
  await showTestPage(() => (
    <LoginPage onGetSmsCode={vi.fn()} onLogin={logIn} onBackBtnClick={vi.fn()} />
  ));
  await phoneField.fill(phoneNumber);
  for (const code of ['1234', '1235']) {
    await codeField.fill(code);
    // The second click finds the login for this code under way and begins no other. A changed code
    // may begin one, hence two refusals from four clicks.
    await nextButton.dblClick({ force: true });
  }
  expect(refusals).toHaveLength(2);
  // This refuses 1234 while the field already holds 1235, so it must change nothing.
  refusals[0]?.();
  // Nothing visible is expected to happen, so there is nothing to poll for; a short wait gives a
  // wrong change time to show.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await expect.element(nextButton).toHaveAttribute('aria-busy', 'true');
  await expect.element(codeField).toHaveAttribute('aria-invalid', 'false');
  // Whoever has typed a wrong number may correct it meanwhile.
  await phoneField.fill('13800005678');
  // The refusal is for 1235, which is still in the field, so it gets marked although the number
  // has changed meanwhile.
  refusals[1]?.();
  await expect.element(codeField).toHaveAttribute('aria-invalid', 'true');
  // The new number makes another attempt possible with the same code. The click isn't forced, so
  // the button must really be enabled.
  await nextButton.click();
  await expect.poll(() => refusals).toHaveLength(3);
});

test('the next code can be asked for after a minute, also when the app has slept', async () => {
  answers = { sendSmsCode: { result: 0 } };
  await open();
  await phoneField.fill(phoneNumber);
  // Only what the countdown uses is faked. `setTimeout` stays real, as waiting for the page needs
  // it.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  // Each look that fails moves the clock on by the time until the next one.
  const expectText = (text: string) =>
    expect.element(codeButton, { interval: 0 }).toHaveTextContent(text);
  try {
    await expectText('获取验证码');
    await codeButton.click();
    await expectText('重新获取(60)');
    vi.advanceTimersByTime(2000);
    await expectText('重新获取(58)');
    // Moves the clock without running ticks, as when the app sleeps. One more second makes 2 + 50
    // + 1 = 53 gone, which leaves 7; counting ticks would show 57.
    vi.setSystemTime(Date.now() + 50_000);
    vi.advanceTimersByTime(1000);
    await expectText('重新获取(7)');
    await expect.element(codeButton).toBeDisabled();

    await screen.getByRole('button', { name: '清空手机号' }).click();
    await expect.element(phoneField).toHaveFocus();
    vi.advanceTimersByTime(7000);
    // A string would match a part of the text, so the pattern makes sure that no number follows.
    // At 0 the button is still disabled, because the phone field was emptied.
    await expect.element(codeButton).toHaveTextContent(/^重新获取$/);
    await expect.element(codeButton).toBeDisabled();
    await phoneField.fill(phoneNumber);
    await expect.element(codeButton).toBeEnabled();
  } finally {
    // Must also happen when a check fails, or the following tests would run on a clock that stands
    // still.
    vi.useRealTimers();
  }
});

test('numbers are taken as they are pasted, and never grow too long', async () => {
  await open();
  // Invisible direction marks, the country code, blanks and a hyphen all go, and eleven digits
  // remain.
  await phoneField.fill('\u202d+86 138-0000 1234\u202c');
  await expect.element(phoneField).toHaveValue(phoneNumber);
  // Without the blanks this is 12345, which is cut to the four that a code has.
  await codeField.fill(' 12 345');
  await expect.element(codeField).toHaveValue('1234');

  // What is refused leaves the caret where it was.
  await phoneField.click();
  // The 9 makes 139800001234, one digit too many. `tidy` keeps the nine digits behind the caret
  // and cuts the 139 before it to 13, with the caret after it. Backspace then takes the 3, not the
  // 9.
  await userEvent.keyboard('{Home}{ArrowRight}{ArrowRight}9{Backspace}');
  await expect.element(phoneField).toHaveValue('1800001234');
});

test('an input method is left alone until its text is ready', async () => {
  await open();
  await phoneField.fill('138');
  // Composition can't be typed with `userEvent.keyboard`'s plain keys here, so the browser is
  // driven through its DevTools protocol.
  const session = cdp() as unknown as { send(method: string, args: object): Promise<void> };
  const text = "0000'1 2345678";
  const range = { selectionStart: text.length, selectionEnd: text.length };
  await session.send('Input.imeSetComposition', { text, ...range });
  await expect.element(phoneField).toHaveValue(`138${text}`);
  // Ends the composition. The field holds 1380000 12345678, and only now is the blank taken out
  // and the rest cut to eleven digits.
  await session.send('Input.insertText', { text: '0000 12345678' });
  await expect.element(phoneField).toHaveValue(phoneNumber);
  await expect.element(codeButton).toBeEnabled();
});

test('who is logged in already needs no login', async () => {
  isLoggedIn = true;
  await showTestPage(() => 'Home');
  const login = appNavigator.push({ view: () => <LoginUI /> });
  const dialog = appNavigator.push({ view: () => 'Dialog', isOpaque: false });
  // Settles once the login route is closed. The dialog lies above it and must stay, so the page
  // has to close its own route and not the topmost.
  await login.result;
  expect(dialog.isOpen).toBe(true);
});

test('on a small phone the keyboard leaves the way on in sight', async () => {
  await screen.viewport(320, 568);
  // Registered before anything can fail, so the other tests get their usual size back in any case.
  onTestFinished(() => screen.viewport(375, 812));
  const viewport = window.visualViewport;
  if (!viewport) throw new Error('The browser has no visual viewport');
  await open();
  await phoneField.fill(phoneNumber);
  // Imitates a keyboard that covers the lower 260 of 568 pixels. The faked getter raises no event,
  // so `resize` is dispatched by hand.
  const height = vi.spyOn(viewport, 'height', 'get').mockReturnValue(308);
  onTestFinished(() => height.mockRestore());
  viewport.dispatchEvent(new Event('resize'));
  const getBox = (locator: Locator) => locator.element().getBoundingClientRect();
  expect(getBox(phoneField).top).toBeGreaterThanOrEqual(50);
  await codeField.click();
  expect(getBox(codeField).top).toBeGreaterThanOrEqual(50);
  // The whole button must lie above the keyboard, also with the lower field in use.
  expect(getBox(nextButton).bottom).toBeLessThanOrEqual(308);
});
