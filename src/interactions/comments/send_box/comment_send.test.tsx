/// <reference types="@vitest/browser-playwright" />

import '../../../ui/theme/tesk_theme';
import { beforeEach, expect, test, vi } from 'vitest';
import { cdp, page as screen, userEvent } from 'vitest/browser';
import { preferences } from '../../../platform/preferences';
import { showTestPage } from '../../../toolkit/navigator/show_test_page';
import { CommentSend } from './comment_send';

/**
 * The box uses its hint text as the field's accessible name, so this finds the field only when
 * opened with that same hint.
 */
const field = screen.getByRole('textbox', { name: '评论一下吧' });
const send = screen.getByRole('button', { name: '发送' });
/**
 * One emoji can stand both among the recent ones and in the panel, so the first match is taken.
 */
const getEmoji = (name: string) => screen.getByRole('button', { name }).first();

/** The text with its emojis, as it is sent. */
const sent = vi.fn();

/**
 * The promise isn't awaited, because it settles only once the box closes. Its result goes to
 * `sent`, where the tests poll for it.
 */
async function open(options = {}) {
  void CommentSend.showSendModal({ hintText: '评论一下吧', ...options }).then(sent);
  await field.click();
}

/**
 * Sets text that is still being composed, with the cursor at its end. The next call replaces it,
 * and `Input.insertText` puts the final text in its place.
 */
async function compose(text: string) {
  const selection = { selectionStart: text.length, selectionEnd: text.length };
  await cdp().send('Input.imeSetComposition', { text, ...selection });
}

beforeEach(async () => {
  sent.mockReset();
  await showTestPage(() => 'Page');
});

const countPictures = () => field.element().querySelectorAll('img').length;

test('an input method ends its work before emojis are drawn, and takes up its place again', async () => {
  await open();
  // In the key syntax `[[` stands for one typed bracket, so the field gets `[汗]`.
  await userEvent.keyboard('[[汗]');
  expect(countPictures()).toBe(1);
  // Puts the cursor before the picture, which is why `[汗]` comes last in what is sent.
  await userEvent.keyboard('{ArrowLeft}');
  await compose('dianzan');
  await compose('[[点赞]');
  expect(countPictures()).toBe(1);
  await cdp().send('Input.insertText', { text: '[点赞]' });
  await expect.poll(countPictures).toBe(2);
  await compose('haha');
  await cdp().send('Input.insertText', { text: '哈哈' });
  // A tap on a button ends its work.
  await compose('hao');
  await getEmoji('[呲牙笑]').click();
  await compose('hao');
  await cdp().send('Input.insertText', { text: '好' });
  await compose('a');
  // The `a` is still being composed here, and has to go out with the rest.
  await send.click();
  await expect.poll(() => sent.mock.lastCall).toEqual(['[点赞]哈哈hao[呲牙笑]好a[汗]']);
});

test('emojis go where the cursor was, and the keyboard makes place for their panel', async () => {
  // The duplicate counts once in the row, which leaves two names; the first of all emojis fill it
  // up to four.
  preferences.set('jux_comment_recent_emojis', ['[点赞]', '[点赞]', '[汗]']);
  await open({ text: 'ab' });
  const recents = screen.getByText('常用:').element().nextElementSibling?.querySelectorAll('img');
  const names = ['[点赞]', '[汗]', '[吐舌头眯眼睛笑]', '[横脸笑]'];
  expect(Array.from(recents ?? [], ({ alt }) => alt)).toEqual(names);
  await userEvent.keyboard('{End}{ArrowLeft}');
  await getEmoji('[汗]').click();
  expect(document.activeElement).toBe(field.element());
  await screen.getByRole('button', { name: '表情' }).click();
  // Opening the panel takes the focus from the field, yet the next emojis must still land between
  // `a` and `b`.
  expect(document.activeElement).not.toBe(field.element());
  await getEmoji('[炸鸡]').click();
  await getEmoji('[啤酒]').click();
  await screen.getByRole('button', { name: '删除' }).first().click();
  await screen.getByRole('button', { name: '键盘' }).click();
  await userEvent.keyboard('c');
  await expect.element(screen.getByRole('button', { name: '表情' })).toBeVisible();
  await send.click();
  await expect.poll(() => sent.mock.lastCall).toEqual(['a[汗][炸鸡]cb']);
  // Each choice goes in front of the stored list. Duplicates stay in it, and deleting `[啤酒]` from
  // the text doesn't take back that it was chosen.
  expect(preferences.getStringList('jux_comment_recent_emojis')).toEqual([
    ...['[啤酒]', '[炸鸡]', '[汗]'],
    ...['[点赞]', '[点赞]', '[汗]'],
  ]);
});

test('lines, copies and names in brackets stay whole', async () => {
  await open({ text: '[汗]好' });
  await userEvent.keyboard('{ControlOrMeta>}a{/ControlOrMeta}');
  await userEvent.copy();
  await userEvent.keyboard('{ControlOrMeta>}{End}{/ControlOrMeta}{Enter}');
  await userEvent.paste();
  // Backspace takes `[foo]` whole though it is no emoji. After `y` is deleted, both line breaks
  // before it must remain.
  await userEvent.keyboard('x[[foo]{Backspace}{Enter}{Enter}y{Backspace}');
  await send.click();
  await expect.poll(() => sent.mock.lastCall).toEqual(['[汗]好\n[汗]好x\n\n']);
});

test('a long text scrolls in its field, and follows the cursor', async () => {
  await open({ text: '好\n'.repeat(60), autofocus: true });
  await userEvent.keyboard('{ControlOrMeta>}{End}{/ControlOrMeta}{Enter}');
  const { top } = screen.getByRole('dialog').element().getBoundingClientRect();
  expect(top).toBeGreaterThanOrEqual(0);
  const { scrollTop, scrollHeight, clientHeight } = field.element();
  expect(scrollTop).toBeGreaterThan(0);
  // A precision of -1 allows a difference of less than 5 pixels.
  expect(scrollTop + clientHeight).toBeCloseTo(scrollHeight, -1);
});

test('a message that is refused stays in the box', async () => {
  const beforeCommit = vi.fn((message: string) => message !== '');
  await open({ beforeCommit });
  // The empty message is refused, so the same box must still be there to take the next text.
  await send.click();
  await userEvent.keyboard('好');
  await send.click();
  await expect.poll(() => sent.mock.calls).toEqual([['好']]);
  expect(beforeCommit.mock.calls).toEqual([[''], ['好']]);
});
