import { MediaType } from '../../platform/host_api/gallery_channel';
import { ULog } from '../../shell/plugins/ulog';
import { FeedItem } from '../feed_item';
import type { MediaItem } from '../media/media_item';
import { type MomentItem, onceId } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import { callAboutMoments } from './call_about_moments';
import { findPhones } from './find_phones';

/** As many moments as the server creates long before the app gives up, and takes back at once. */
const pieceLength = 500;

/** The status of answers to somebody who isn't logged in, or may not do that: whatever it is about. */
const userRefusals: readonly unknown[] = [401, 403];

interface Completion {
  /** Why the moment is completed now, for the server's log. */
  readonly entry: 'uploadDone' | 'uploadResume';
  /** Medias whose files are lost, so that the moment has to do without them. */
  readonly gone: readonly MediaItem[];
}

/** What the server is asked about moments. */
export const MomentFetcher = {
  /**
   * Has the server create moments, and gives the card of each. It knows those that it has created
   * before by the phone's names for them, and by then they may be deleted. Without all cards there is
   * no answer, or the server has refused some of them.
   */
  async preCreateMomentList(familyId: string, moments: readonly MomentItem[]) {
    const [firstPhoneId] = await findPhones();
    const created = moments.map((moment) => ({
      moment_time: getTime(moment),
      content: {
        text: moment.momentContent,
        files: moment.medias.map(({ mediaType, clientId }, index) => ({
          index,
          src_file_type: mediaType,
          client_id: clientId,
        })),
      },
      // The server has to know it again by the name that it had on the phone before.
      client_id: `${getPhoneId(moment.medias[0]) ?? firstPhoneId}/${moment.momentId}`,
      ...(moment.momentId.startsWith(onceId) && { once: true }),
    }));
    const cards: FeedItem[] = [];
    while (cards.length < created.length) {
      const { data, isAnswered, response } = await callAboutMoments(
        familyId,
        'post',
        '/2/vog/moment/precreate/multi',
        { body: created.slice(cards.length, cards.length + pieceLength) },
      );
      const isRefusal = isAnswered && !data && !userRefusals.includes(response?.status);
      if (isRefusal) return 'refused';
      const answered = readCards(data);
      if (answered.length !== Math.min(pieceLength, created.length - cards.length))
        return undefined;
      cards.push(...answered);
    }
    return cards;
  },

  /** Tells the server the files of a moment, and gives the card. */
  async finishMomentCreate(moment: MomentItem, { entry, gone }: Completion) {
    const { familyId = '', momentId, momentContent } = moment;
    const files = [];
    for (const media of moment.medias) {
      const index = media.isEmpty ? media.feedMediaIndex : media.serverIndex;
      // An edit is just adding it, or another user of the phone brings it.
      if (index === undefined || !(media.isEmpty || phoneUser.brings(media))) continue;
      files.push(gone.includes(media) ? { index, gone: true } : await describeFile(media, index));
    }
    const { data, response } = await callAboutMoments(familyId, 'patch', '/2/vog/moment/finish', {
      query: { moment_id: momentId, entry },
      body: { moment_time: getTime(moment), content: { text: momentContent, files } },
    });
    if (data) return FeedItem.fromJson(data);
    const message = `finishMomentCreate失败: ${JSON.stringify(response?.data ?? null)}`;
    ULog.i('MomentFetcher', message);
    throw new Error(message);
  },

  /** The moment as the family has it now. */
  async getMoment(familyId: string, momentId: string) {
    const query = { moment_id: momentId };
    const { data } = await callAboutMoments(familyId, 'get', '/1/vog/moment/detail', { query });
    return data && FeedItem.fromJson(data);
  },

  /**
   * Takes back what this phone has still to bring to moments, also in place of those before it, and gives
   * the cards of the moments that the server knows. Without anything else they are deleted. A moment goes
   * by its id, or by the phone's name for it.
   */
  async deleteFeedMomentList(
    familyId: string,
    momentIds: readonly string[],
    medias: readonly MediaItem[] = [],
  ) {
    // Older apps have noted no phones.
    const namedIds = medias.flatMap((media) => getPhoneId(media) ?? []);
    const phoneIds = [...new Set([...(await findPhones()), ...namedIds])];
    const ids = momentIds.flatMap((id) =>
      isLocalId(id) ? phoneIds.map((phoneId) => `${phoneId}/${id}`) : id,
    );
    const cards: FeedItem[] = [];
    for (let start = 0; start < ids.length; start += pieceLength) {
      const { data } = await callAboutMoments(familyId, 'delete', '/1/vog/moment/multi/del', {
        query: { phone_ids: phoneIds.join() },
        body: ids.slice(start, start + pieceLength),
      });
      if (!data) return undefined;
      cards.push(...readCards(data));
    }
    return cards;
  },
};

/** The phone that has named the media. The app's data may be on another one since. */
const getPhoneId = (media?: MediaItem) => media?.clientId?.split('/')[0];

/** Whether the server has given the moment no id yet. */
export const isLocalId = (momentId: string) => momentId.startsWith('local-');

const getTime = ({ momentTime = Date.now() }: MomentItem) => Math.trunc(momentTime);

function readCards(data: unknown) {
  return Array.isArray(data) ? data.map((card) => FeedItem.fromJson(card)) : [];
}

async function describeFile(media: MediaItem, index: number) {
  const { isVideo, uploadInfo, width, height } = media;
  const { fid, format, thumbnailUploadInfo } = uploadInfo ?? {};
  const file = {
    index,
    src_file_type: isVideo ? MediaType.video : MediaType.photo,
    fid,
    format,
    width,
    height,
  };
  if (!isVideo) return file;
  const cover = await media.initThumbnailInfo();
  return {
    ...file,
    length: media.duration ?? 0,
    poster_fid: thumbnailUploadInfo?.fid,
    poster_width: cover?.width,
    poster_height: cover?.height,
    poster_format: cover?.format,
  };
}
