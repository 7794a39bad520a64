import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { CommentEmojiService } from './comment_emoji_service';

test.each([
  [undefined, ''],
  ['  hello ', 'hello'],
  ['a[点赞]b[汗]', 'a<点赞>b<汗>'],
  ['[foo][[点赞][？？？][???]', '[foo][[点赞]<？？？>[???]'],
  ['[点\n赞][汗', '[点\n赞][汗'],
])('the names of emojis are shown as pictures: %s', async (text, shown) => {
  const { container } = await render(CommentEmojiService.getSpanList(text));
  const pieces = Array.from(container.childNodes, (node) =>
    node instanceof HTMLImageElement ? `<${node.alt.slice(1, -1)}>` : node.textContent,
  );
  expect(pieces.join('')).toBe(shown);
});

test('every emoji has its picture', async () => {
  const { emojis, getUrl } = CommentEmojiService;
  expect(emojis).toHaveLength(47);
  const pictures = emojis.map((name) => Object.assign(new Image(), { src: getUrl(name) }));
  await Promise.all(pictures.map((picture) => picture.decode()));
});
