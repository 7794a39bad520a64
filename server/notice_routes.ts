import type { FastifyInstance } from 'fastify';
import { record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { getMember } from './caller';
import { showAuthor, showPerson, showPicture } from './moment_cards';
import { checkNumber, read, readSize, succeed } from './requests';

class PageRequest extends record({ size: text('size'), maxPos: text('max_pos') }) {}

/** What a notice is of, for the app. */
const ItemType = { like: 1, comment: 2 } as const;

/** What members hear of likes and comments. */
export function addNoticeRoutes(api: FastifyInstance, album: Album) {
  const { families, moments, notices } = album;

  api.get('/1/vog/actinboxs/family/unreadcounts', async (request) => {
    const { family, me } = getMember(request, families);
    const { count, fromUid } = notices.countUnread(family.familyId, me);
    const from = fromUid ? showAuthor(album, family, fromUid) : undefined;
    return succeed({
      unread_count: count,
      from_user_id: from?.id,
      from_user_nickname: from?.name,
      from_user_avatar: from?.image,
    });
  });

  api.get('/1/vog/actinboxs/family/unreadmsgs', async (request) => {
    const { family, me } = getMember(request, families);
    const { familyId } = family;
    const sent = read(PageRequest, request.query, 'size');
    const size = readSize(sent.size);
    const maxPos = checkNumber(sent.maxPos);
    if (!maxPos) notices.markRead(familyId, me);
    const found = notices.list(familyId, me, size + 1, maxPos);

    const shown = found.slice(0, size).map((notice) => {
      const { pos, momentId, commentId, answeredUid, content, createdAt } = notice;
      const isLike = commentId === null;
      const from = showAuthor(album, family, notice.fromUid);
      const to = answeredUid ? showPerson(album, family, answeredUid) : undefined;
      const moment = moments.find(familyId, momentId);
      const picture = moment && showPicture(moment);
      return {
        item_type: isLike ? ItemType.like : ItemType.comment,
        item_id: commentId ?? '',
        from_user_id: from.id,
        from_user_nick_name: from.name,
        from_user_avatar: from.image,
        to_user_id: to?.id,
        to_user_nick_name: to?.name,
        to_user_avatar: to?.image,
        moment_id: momentId,
        images: picture ? [picture] : [],
        content: isLike ? '赞了你的记录' : (content ?? '评论已删除'),
        pos,
        msg_time: createdAt,
        status: isLike || content !== null ? 1 : 0,
      };
    });
    const pick = (type: number) =>
      Object.fromEntries(
        shown.flatMap((each) => (each.item_type === type ? [[each.pos, each]] : [])),
      );
    return {
      ...succeed({
        items: shown.map(({ pos, item_type }) => ({
          id: String(pos),
          map: item_type === ItemType.like ? 'likes' : 'comments',
        })),
        likes: pick(ItemType.like),
        comments: pick(ItemType.comment),
      }),
      metadata: {
        unread_count: notices.countUnread(familyId, me).count,
        is_finish: found.length <= size,
      },
    };
  });
}
