/*
 * Holds the one article that the server offers. Its pictures are typed by the keys of drawings, so
 * a name without a drawing fails to compile.
 */
import type { drawings } from './drawings';

/** An article with each thing that readers draw in a way of their own. */
export const sampleArticle: {
  /**
   * Kept as text, because a number would round these 20 digits.
   */
  readonly id: string;
  readonly title: string;
  readonly author: string;
  /** The pictures, which the text names by their places. */
  readonly drawings: readonly (keyof typeof drawings)[];
  /**
   * HTML in which a comment with {img:1} marks the place of drawings[1], here grass. Counting
   * starts at 0, so reordering the list swaps the pictures in the text.
   */
  readonly content: string;
} = {
  id: '17666474540323656139',
  title: '手机也能拍出好照片：给宝贝拍照的几个小办法',
  author: '小苗妈妈',
  drawings: ['window', 'grass', 'album'],
  content: `<!--{img:0}-->
<p>宝贝长得快，一眨眼就是另一个样子。好照片不靠好相机，靠的是<b>光线</b>、<b>高度</b>和<i>一点耐心</i>。</p>
<h3>一、跟着光走</h3>
<p>窗边的光最柔和。让宝贝侧对着窗，<u>关掉闪光灯</u>，脸上就有了明暗。</p>
<p><!--photo by the author-->这一段不会显示。</p>
<blockquote>拍孩子，先蹲下来。你看到的，就是他看到的世界。</blockquote>
<h3>二、蹲下来拍</h3>
<p><!--{img:1}--></p>
<p>镜头和宝贝的眼睛一样高，草地、玩具和小脚丫都会走进画面。<br/>连拍几张，总有一张在笑。</p>
<h2>小提示：宝贝累了就不拍，照片明天还有。</h2>
<h3>三、拍什么</h3>
<ul>
  <li>第一次：第一次翻身、第一颗牙、第一步</li>
  <li>每一天：吃饭、睡觉、和爷爷奶奶玩</li>
  <li>同一个地方，每个月拍一张</li>
</ul>
<h4>什么时候的光最好？</h4>
<table>
  <tr><th>时间</th><th>光线</th><th>适合</th></tr>
  <tr><td>早上</td><td>柔和</td><td>窗边、床上</td></tr>
  <tr><td>中午</td><td>太硬</td><td>树荫下</td></tr>
  <tr><td>傍晚</td><td>金色</td><td>草地、公园</td></tr>
</table>
<h1>最后，别忘了备份</h1>
<p>手机会换，照片要留下来。隔一阵子和家人一起翻一翻，比拍得好更要紧。</p>
<!--{img:2}-->
<h5>祝你拍得开心！</h5>
<p></p>`,
};
