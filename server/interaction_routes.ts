import type { FastifyInstance, FastifyRequest } from 'fastify';
import { item, record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { getMember } from './caller';
import type { Family, Member } from './families';
import type { Comment, Talk } from './interactions';
import { showTalk } from './moment_cards';
import { isThere } from './moments';
import { checkId, Refusal, read, succeed } from './requests';
import { isParent } from './roles';

class Place extends record({ momentId: text('moment_id'), commentId: text('msg_id') }) {}

class AnsweredComment extends record({ commentId: text('store_msg_id') }) {}

class CommentRequest extends record({
  content: text('content'),
  answered: item('parent_msg', () => AnsweredComment),
  clientId: text('client_id'),
}) {}

const maxLetters = 10_000;

/** All comments of a moment, as they are kept. Each card brings them along, and a page has 20 cards. */
const maxLettersOfMoment = 200_000;

/** Likes and comments, which are for all members. Each answer has all those of the moment. */
export function addInteractionRoutes(api: FastifyInstance, album: Album) {
  const { database, families, moments, interactions } = album;
  const likes = '/1/vog/moment/interactions/like';
  const comments = '/1/vog/moment/interactions/comment';

  api.post(likes, async (request) =>
    change(request, (family, me, talk) => interactions.like(family, me, talk)),
  );

  api.delete(likes, async (request) =>
    change(request, (_family, me, talk) => interactions.unlike(me, talk)),
  );

  api.post(comments, async (request) => {
    const { content, answered, clientId } = read(CommentRequest, request.body, 'content');
    if (!content.trim() || content.length > maxLetters) {
      throw new Refusal(400, `A comment has 1 to ${maxLetters} letters`);
    }
    checkId(clientId);
    return change(request, (family, me, talk) => {
      const isSame = (other: Comment) => other.uid === me.uid && other.clientId === clientId;
      // Whoever has missed the answer sends it again.
      if (clientId && talk.comments.some(isSame)) return talk;
      if (JSON.stringify(talk.comments).length > maxLettersOfMoment) {
        throw new Refusal(400, 'No moment has so many comments');
      }
      const sent = { clientId, text: content };
      return interactions.comment(family, me, talk, sent, answered?.commentId);
    });
  });

  api.delete(comments, async (request) => {
    const { commentId } = read(Place, request.query, 'commentId');
    return change(request, (_family, me, talk) => {
      const comment = talk.comments.find((each) => each.commentId === commentId);
      // Whoever has missed the answer asks again.
      if (!comment) return talk;
      if (comment.uid !== me.uid && !isParent(me)) {
        throw new Refusal(403, 'Only for the author and for parents');
      }
      return interactions.deleteComment(talk, comment);
    });
  });

  function change(request: FastifyRequest, work: (family: Family, me: Member, talk: Talk) => Talk) {
    return database.transaction(() => {
      const { family, me } = getMember(request, families);
      const { momentId } = read(Place, request.query, 'momentId');
      const moment = moments.find(family.familyId, momentId);
      if (!isThere(moment)) throw new Refusal(410, 'The moment is deleted', { code: 51010 });
      return succeed(showTalk(album, family, work(family, me, moment)));
    });
  }
}
