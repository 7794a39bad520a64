import { pinyin } from 'pinyin-pro';

/** A name as a Chinese keyboard spells it, with a blank between syllables: "wang gui hua". */
export function toPinyin(name: string) {
  return pinyin(name, { toneType: 'none', nonZh: 'consecutive', surname: 'head', v: true });
}
