import { assetUrl } from '../../ui/asset_url';
import styles from './comment_emoji_service.module.css';

/** The files of the pictures by their names, in the order in which the user chooses from them. */
const files = {
  '[吐舌头眯眼睛笑]': 'e6rrono',
  '[横脸笑]': 'e6rronq',
  '[呲牙笑]': 'e6rronl',
  '[捂嘴巴]': 'e6rron0',
  '[吐舌头咯]': 'e6rrony',
  '[炸鸡]': 'eirroep',
  '[啤酒]': 'eirroe0',
  '[汗]': 'e6rronm',
  '[捂眼睛]': 'e6rronp',
  '[红脸笑]': 'e6rronv',
  '[流鼻涕]': 'e6rrone',
  '[病了哦]': 'eirro9u',
  '[吐舌头笑]': 'e6rronj',
  '[睡觉]': 'e6rronh',
  '[大笑]': 'e6rron3',
  '[不开心]': 'e6rronn',
  '[眯眼睛笑]': 'e6rronb',
  '[点赞]': 'e6rron5',
  '[100]': 'e6rront',
  '[鼓掌]': 'e6rronz',
  '[吃瓜]': 'e7rrohv',
  '[单身狗]': 'e7rrohm',
  '[肥皂]': 'e7rrohq',
  '[？？？]': 'e7rrohn',
  '[您请]': 'e7rrohe',
  '[沙发]': 'e7rrohb',
  '[手纸]': 'e7rrohh',
  '[无奈摊手]': 'e7rroh1',
  '[无奈吐舌]': 'e7rrohy',
  '[阅]': 'e7rrohp',
  '[真优秀]': 'e7rroh0',
  '[好生气]': 'eirro96',
  '[笑着哭]': 'e6rronf',
  '[比心]': 'e6rron2',
  '[哈哈笑]': 'e6rron4',
  '[墨镜]': 'e7rroni',
  '[爱心]': 'e6rronk',
  '[得瑟]': 'e6rron8',
  '[哭哭]': 'e6rrond',
  '[火箭]': 'eirroea',
  '[加油]': 'eirroel',
  '[跟单]': 'eirroew',
  '[烤串]': 'eirroeg',
  '[666]': 'eirroes',
  '[扁嘴]': 'eirro9r',
  '[必胜]': 'eirrobx',
  '[GOAL]': 'eirroef',
};

const urls = new Map(
  Object.entries(files).map(([name, file]) => [
    name,
    assetUrl(`assets/emojis/${file}.png`, 'comment_component'),
  ]),
);

/** Pictures that stand in a comment's text as names between brackets. */
export const CommentEmojiService = {
  /** All names. */
  emojis: [...urls.keys()],

  /** The address of the picture with that name, if there is one. */
  getUrl: (name: string) => urls.get(name),

  /** The text in pieces: each emoji is one, and so is what lies between them. */
  split: (text: string) => text.split(/(\[.*?\])/),

  /** A text as it is read, with its emojis as pictures. */
  getSpanList: (text = '') =>
    CommentEmojiService.split(text.trim()).map((piece, index) => {
      const url = CommentEmojiService.getUrl(piece);
      // biome-ignore lint/suspicious/noArrayIndexKey: a piece is known by its place
      return url ? <img key={index} className={styles.emoji} src={url} alt={piece} /> : piece;
    }),
};
