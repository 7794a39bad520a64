/*
 * Shows timeline cards for thirteen made-up moments: one of text alone and one for each number of
 * photos from 1 to 12. A small table decides on words and likes, and each row of it becomes a
 * FeedItem that the card and its photo grid share. The viewer has the id 1, which is also that of
 * the family's creator and of the first of the people.
 */
import { FamilyItem } from '../family/family_item';
import { Comment, Interactive, MediaInfo } from '../feed/base_item';
import { MomentFlowGrid } from '../interactions/media_grid/moment_flow_grid';
import { FeedImage, FeedItem, MomentStatus } from '../moments/feed_item';
import { BaseMomentContent } from '../timeline/card/base_moment_content';
import { assetUrl } from '../ui/asset_url';
import { Toast } from '../ui/toast/toast';
import { Sample, Samples } from './sample';

const picture = new URL(assetUrl('assets/welcome.png', 'user'), location.href).href;
const words = '今天第一次自己走了三步，从沙发走到奶奶怀里。大家都在鼓掌，宝贝也跟着拍手。';
const longName = '最爱果果的外婆和外公还有小姨';
const family = FamilyItem.of({ familyId: 'sample', groupType: 'parent', createdBy: '1' });

/**
 * The ids start at 1 and match the userId of the comments: 1 is 妈妈, 2 the long name, 3 奶奶.
 */
const people = ['妈妈', longName, '奶奶', '爷爷', '舅舅', 'Aunt Josephine'].map((name, index) =>
  MediaInfo.of({ id: String(index + 1), name, image: 'assets/avatar/mother.png' }),
);

/**
 * The second names the first in commentRefId, which makes it a reply.
 */
const comments = [
  Comment.of({ commentId: '1', userId: '3', userName: '奶奶', message: '真棒[点赞]' }),
  Comment.of({
    commentId: '2',
    commentRefId: '1',
    userId: '1',
    userName: '妈妈',
    message: '谢谢奶奶！',
  }),
  Comment.of({ commentId: '3', userId: '2', userName: longName, message: words.repeat(5) }),
];

/**
 * Every second photo card has words, and every fourth is liked: indexes 1, 5 and 9, the cards with
 * 2, 6 and 10 photos. So a liked card with photos has words as well.
 */
const moments = [
  { name: '文字', content: words.repeat(5), count: 0, isLiked: true },
  ...Array.from({ length: 12 }, (_, index) => ({
    name: `${index + 1}张照片`,
    content: index % 2 ? words : '',
    count: index + 1,
    isLiked: index % 4 === 1,
  })),
];

/** The cards of the timeline. */
export function MomentSamples() {
  return (
    <Samples title="时光">
      {moments.map(({ name, content, count, isLiked }) => {
        // An even count takes the first person as the source, an odd one the second with the long
        // name. Comments go along with the likes, so the other cards have neither.
        const feedItem = FeedItem.of({
          id: name,
          familyId: family.familyId,
          status: MomentStatus.complete,
          content,
          sourceInfo: people[count % 2],
          thumbnails: Array.from({ length: count }, (_, index) =>
            FeedImage.of({ url: picture, clientId: String(index) }),
          ),
          interactives: isLiked ? [Interactive.of({ type: 'like', users: people })] : [],
          comments: isLiked ? comments : [],
        });
        return (
          <Sample key={name} name={name}>
            <BaseMomentContent
              feedItem={feedItem}
              userId="1"
              getFamily={() => family}
              maxLines={5}
              grid={
                <MomentFlowGrid
                  familyItem={family}
                  feedItem={feedItem}
                  currentUserId="1"
                  needRemindCount
                  pageName="flow"
                />
              }
              onTap={() => Toast.show(name)}
              onMenuClick={() => Toast.show('菜单')}
            />
          </Sample>
        );
      })}
    </Samples>
  );
}
