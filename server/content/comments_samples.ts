/**
 * Lists the comments with which an empty database starts, without ids or dates. Comments copies
 * them in once, when the item has none, so later changes here don't reach a database that is
 * already filled. Ages are counted back from that moment, and answers are dated one minute apart
 * after their comment. A comment must therefore be at least as many minutes old as it has answers,
 * or some would lie in the future: 0.8 hours are 48 minutes, plenty for one. An avatar is the name
 * of an SVG file without its ending; without one the app gets an empty address.
 */
interface SampleComment {
  readonly userName: string;
  readonly avatar?: string;
  readonly message: string;
  readonly likes: number;
  /** In hours. */
  readonly age: number;
  /** The newest first. */
  readonly replies?: readonly (readonly [userName: string, message: string])[];
}

/** The item whose comments all articles show. */
export const commentedItemId = '1234567890';

/** What is there from the start, as the app has no way to write a comment. The newest first. */
export const sampleComments: readonly SampleComment[] = [
  {
    userName: '豆豆妈',
    avatar: 'mother',
    message: '蹲下来拍真的不一样！[点赞]',
    likes: 3,
    age: 0.1,
  },
  {
    userName: '朵朵爸',
    avatar: 'father',
    message: '昨天傍晚去公园试了试，金色的光太好看了',
    likes: 12,
    age: 0.8,
    replies: [['豆豆妈', '我们家也是傍晚拍的[比心]']],
  },
  {
    userName: '米粒外婆',
    avatar: 'm_grand_mother',
    message: '字写得大一点就更好了',
    likes: 1,
    age: 3,
  },
  {
    userName: '小满妈妈',
    avatar: 'mother',
    message: '有没有办法让他看镜头？我家这个一拿起手机就跑[笑着哭]',
    likes: 28,
    age: 9,
    replies: [
      ['朵朵爸', '别让他看镜头，让他玩，你连拍'],
      ['安安妈', '学小狗叫，百试百灵[哈哈笑]'],
      ['米粒外婆', '我唱歌他就看我'],
      ['小石头爸爸', '把手机藏在玩偶后面'],
      ['豆豆妈', '同问！'],
    ],
  },
  { userName: '小石头爸爸', avatar: 'father', message: '学到了', likes: 0, age: 20 },
  {
    userName: '安安妈',
    avatar: 'mother',
    message: '每个月同一个地方拍一张，已经坚持八个月了',
    likes: 41,
    age: 30,
  },
  {
    userName: '阿福爷爷',
    avatar: 'grand_father',
    message: '好文章，转给儿子看看。',
    likes: 7,
    age: 52,
  },
  { userName: '晴天', message: '闪光灯真的要关，宝宝眼睛受不了', likes: 19, age: 75 },
  {
    userName: '圆圆姑姑',
    avatar: 'aunt',
    message: '收藏了，过年回家给小侄女拍[爱心]',
    likes: 5,
    age: 99,
  },
  {
    userName: '果果妈',
    avatar: 'mother',
    message: '第一颗牙没拍到，后悔到现在[哭哭]',
    likes: 33,
    age: 130,
  },
  { userName: '土豆爸', avatar: 'father', message: '连拍一百张，能用的三张', likes: 56, age: 170 },
  {
    userName: '小鱼儿',
    avatar: 'unisex',
    message: '中午的光真的太硬了，脸上全是影子',
    likes: 4,
    age: 220,
  },
  {
    userName: '月月奶奶',
    avatar: 'grand_mother',
    message: '孙女笑起来最好看',
    likes: 15,
    age: 300,
  },
  {
    userName: '大树舅舅',
    avatar: 'uncle',
    message: '原来是要侧对着窗，怪不得我拍的都是黑的',
    likes: 8,
    age: 400,
  },
  {
    userName: '糖糖妈妈',
    avatar: 'mother',
    message: '求推荐备份的办法，手机快满了',
    likes: 2,
    age: 520,
  },
  { userName: '一米阳光', message: '[100][100][100]', likes: 6, age: 640 },
  {
    userName: '乐乐爸爸',
    avatar: 'father',
    message: '拍完记得和孩子一起看，他们特别喜欢看自己',
    likes: 37,
    age: 800,
  },
  {
    userName: '柚子妈',
    avatar: 'mother',
    message: '照片明天还有，这句话说得真好',
    likes: 22,
    age: 1000,
  },
  {
    userName: '团团外公',
    avatar: 'm_grand_father',
    message: '我蹲不下去喽[大笑]',
    likes: 64,
    age: 1300,
  },
  {
    userName: '麦兜',
    avatar: 'unisex',
    message: '第一次翻身拍成了视频，比照片更好',
    likes: 9,
    age: 1700,
  },
  {
    userName: '芽芽妈',
    avatar: 'mother',
    message: '表格很实用，已经打印出来贴冰箱上了',
    likes: 11,
    age: 2200,
  },
  {
    userName: '二宝爸爸',
    avatar: 'father',
    message: '大宝的照片三千张，二宝的三十张……我检讨[捂眼睛]',
    likes: 48,
    age: 3000,
  },
  { userName: '小雨', message: '谢谢分享', likes: 0, age: 4200 },
  {
    userName: '星星姨妈',
    avatar: 'aunt',
    message: '拍娃先拍手，小手小脚最可爱',
    likes: 17,
    age: 6500,
  },
  { userName: '毛毛妈', avatar: 'mother', message: '沙发！[沙发]', likes: 10, age: 9000 },
];
