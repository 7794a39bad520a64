import { ULog } from '../../shell/plugins/ulog';
import { findPlace } from '../cards/find_place';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { FeedItem } from '../feed_item';
import { ItemViewType, type MediaItem } from '../media/media_item';
import { MomentItem } from '../media/moment_item';
import { FeedItemWrapper } from '../published/feed_item_wrapper';
import type { FeedMediaWrapper } from '../published/feed_media_wrapper';
import { callAboutMoments } from './call_about_moments';
import { followCard, followDeletion, saveLoss } from './moment_copies';
import { momentNotifier } from './moment_notifier';
import { findMomentItem, findMomentModel, openMomentModel } from './moment_stores';
import { momentsAtWork } from './moments_at_work';
import { nameMedias } from './name_medias';
import { goOn } from './open_moments';

/** Changes a published moment. Gives its new card, or nothing if it has stayed as it was. */
export async function editFeedMoment(wrapper: FeedItemWrapper): Promise<FeedItem | undefined> {
  const { familyId, momentId } = wrapper;
  log('editFeedMoment', wrapper);
  if (!familyId || !momentId) return undefined;
  const added = wrapper.newAddedMedias.filter(
    ({ itemViewType }) => itemViewType === ItemViewType.media,
  );
  const card = await editWithCopy(wrapper, familyId, momentId, added);
  if (card) void placeCard(familyId, card).catch(reportError);
  return card;
}

/** Takes one photo or video out of a published moment, unless somebody has edited that since. */
export function deleteFeedItemMedia(feedItem: FeedItem, deleteIndex: number) {
  const { familyId = '', id = '' } = feedItem;
  const momentItem = findMomentItem(familyId, id);
  const wrapper = new FeedItemWrapper(familyId, feedItem, momentItem);
  wrapper.removeByDragDelete(deleteIndex);
  wrapper.revision = feedItem.revision;
  log('deleteFeedItemMedia', wrapper);
  return editFeedMoment(wrapper);
}

/**
 * Edits the moment, and has the phone's copy follow. New photos are in the copy before the server
 * hears of them: whatever happens then, the phone knows what it may have to upload.
 */
async function editWithCopy(
  wrapper: FeedItemWrapper,
  familyId: string,
  momentId: string,
  added: readonly MediaItem[],
) {
  const model = added.length
    ? await openMomentModel(familyId).catch(reportError)
    : findMomentModel(familyId);
  const moment = model?.getMomentItem(momentId) ?? (added.length ? createCopy(wrapper) : undefined);
  if (!model || !moment) return added.length ? undefined : (await requestEdit(wrapper)).card;

  const edited = await momentsAtWork.hold([moment], async () => {
    // An earlier try may have left some without an answer, and the server may have them.
    const fresh = added.filter((media) => !moment.medias.includes(media));
    await nameMedias(fresh);
    moment.medias = [...moment.medias, ...fresh];
    const takeBack = async () => {
      moment.medias = moment.medias.filter((media) => !fresh.includes(media));
      await saveLoss(model, [moment], fresh);
    };
    try {
      if (added.length > 0) await model.addMomentList([moment], { isOpen: true });
    } catch (error) {
      reportError(error);
      await takeBack();
      return undefined;
    }
    const { card, isDeleted, isRefused } = await requestEdit(wrapper);
    if (card) {
      const lost = followCard(moment, card);
      await model.settle(lost);
      await saveLoss(model, [moment], lost);
    } else if (isDeleted) await followDeletion(familyId, [momentId]);
    // Without an answer the photos stay until somebody has asked the server for the moment.
    else if (isRefused && fresh.length > 0) await takeBack();
    return card;
  });
  // It may have new photos, or no longer what it was waiting for.
  await goOn(model, [moment]);
  return edited;
}

/** The phone's copy of a moment that has come from elsewhere. */
function createCopy({ familyId, feedItem, mediaWrappers }: FeedItemWrapper) {
  const moment = new MomentItem(feedItem.publishTime, feedItem.id ?? '');
  moment.familyId = familyId;
  moment.momentContent = feedItem.content ?? '';
  moment.medias = mediaWrappers
    .filter(({ newAdded }) => !newAdded)
    .map((wrapper) => wrapper.buildLocalMediaRecord());
  return moment;
}

async function requestEdit(wrapper: FeedItemWrapper) {
  const { familyId, momentId, feedItem, content, publishTime, revision } = wrapper;
  const { code, data, isAnswered } = await callAboutMoments(
    familyId ?? '',
    'patch',
    '/1/vog/moment/edit',
    {
      query: { moment_id: momentId, revision },
      body: {
        moment_time: publishTime ?? feedItem.publishTime,
        content: { text: content ?? feedItem.content ?? '', files: describeMedias(wrapper) },
      },
    },
  );
  const card = data && FeedItem.fromJson(data);
  if (card) momentNotifier.onMomentEdit(familyId ?? '', card);
  return { card, isRefused: isAnswered && code !== 0, isDeleted: code === 410 };
}

function describeMedias({ mediaWrappers, maxIndex }: FeedItemWrapper) {
  let index = maxIndex;
  return mediaWrappers
    .filter(({ itemViewType }) => itemViewType === ItemViewType.media)
    .map((wrapper) => (wrapper.newAdded ? describeNew(wrapper, ++index) : describeKept(wrapper)));
}

function describeNew({ mediaType, mediaItem }: FeedMediaWrapper, index: number) {
  return { index, src_file_type: mediaType, client_id: mediaItem?.clientId };
}

function describeKept({ feedImage, feedVideo }: FeedMediaWrapper) {
  const { index, srcFileType, fid, format, width, height } = feedImage ?? {};
  const media = { index, src_file_type: srcFileType };
  if (!feedImage?.isVideo) return { ...media, fid, format, width, height };
  return {
    ...media,
    fid: feedVideo?.fid,
    format: feedVideo?.format,
    width: feedVideo?.width,
    height: feedVideo?.height,
    length: feedVideo?.length ?? 0,
    poster_fid: fid,
    poster_width: width,
    poster_height: height,
    poster_format: format,
  };
}

/** Shows an edited moment where it belongs now, or has the timeline load that place. */
async function placeCard(familyId: string, card: FeedItem) {
  const { id = '', rank } = card;
  const cards = await MomentControllerManager.getCacheItems(familyId);
  const place = findPlace(cards, rank);
  if (place === 'within') {
    card.dataSource = 'edit_update';
    await MomentControllerManager.updateCard(familyId, card, { needInsert: true });
  } else if (place) {
    await MomentControllerManager.removeCard(familyId, [id], 'EDIT_NOT_IN_RANK');
    if (cards.length === 1) momentNotifier.requestCleanData();
    else if (place === 'below') momentNotifier.loadMoreData();
    else await MomentControllerManager.outdate(familyId);
  }
}

function log(action: string, { familyId, momentItem }: FeedItemWrapper) {
  const copy = `momentFamilyId: [${momentItem?.familyId ?? null}]`;
  const id = `momentId: [${momentItem?.momentId ?? null}]`;
  ULog.i('MomentManager', `${action}() [${familyId ?? null}] ${copy} ${id}`);
}
