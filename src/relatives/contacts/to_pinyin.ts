import { pinyin } from 'pinyin-pro';

/**
 * A name as a Chinese keyboard spells it, with a blank between syllables: "wang gui hua". Latin ones are
 * in small letters, too.
 */
export function toPinyin(name: string) {
  const options = { toneType: 'none', nonZh: 'consecutive', surname: 'head', v: true } as const;
  return pinyin(name, options).toLowerCase();
}
