/// <reference types="vite/client" />
import { FamilyInviteModel } from '../src/family/family_invite_model';
import { CommentManager } from '../src/interactions/comments/comment_manager';
import { CommentEvent } from '../src/interactions/comments/comment_notifier';
import { VogDownloaderManager } from '../src/interactions/downloads/vog_downloader_manager';
import { MomentFetcher } from '../src/moments/engine/moment_fetcher';
import { MomentItem } from '../src/moments/media/moment_item';
import { files } from '../src/platform/files';
import { inviteByCode } from './family_steps';
import { fetchMoments } from './fetch_moments';

// What cards and pages do with likes, comments and downloads, on the app's own page.

const grandma = { roleType: 'grandma', nickname: '奶奶' };

export const invite = (familyId: string) =>
  inviteByCode(familyId, { role_type: grandma.roleType, nickname: grandma.nickname });

export const join = (familyId: string, inviteId: string) =>
  FamilyInviteModel.acceptSingleInvite({ ...grandma, familyId, inviteId });

export async function getMomentId(familyId: string) {
  const [moment] = await fetchMoments(familyId);
  return moment?.id ?? '';
}

function createMoment(familyId: string, momentId: string) {
  const moment = new MomentItem(undefined, momentId);
  moment.familyId = familyId;
  return moment;
}

/** Likes a moment, takes that back, likes it again, and comments. Gives the codes, and what is shown. */
export async function talk(familyId: string, momentId: string, text: string) {
  const moment = createMoment(familyId, momentId);
  const shown: { likes?: unknown; comments?: unknown } = {};
  const stop = CommentManager.commentNotifier.subscribe(({ code, data }) => {
    if (code === CommentEvent.ON_LIKE_UPDATE) {
      shown.likes = data.interactives[0]?.users?.map((user) => user?.name);
    }
    if (code === CommentEvent.ON_COMMENT_UPDATE) {
      shown.comments = data.comments.map((comment) => comment?.message);
    }
  });
  const codes = await Promise.all([
    CommentManager.like(moment),
    CommentManager.unlike(moment),
    CommentManager.like(moment),
    CommentManager.postComment(moment, text),
  ]);
  stop();
  return { codes, ...shown };
}

/** Gives the server's code. */
export const comment = (familyId: string, momentId: string, text: string) =>
  CommentManager.postComment(createMoment(familyId, momentId), text);

/** Answers the comment with that text. Gives the codes. */
export async function answer(
  familyId: string,
  momentId: string,
  text: string,
  answers: readonly string[],
) {
  const card = await MomentFetcher.getMoment(familyId, momentId);
  const answered = card?.comments?.find((comment) => comment?.message === text) ?? undefined;
  const moment = createMoment(familyId, momentId);
  return Promise.all(answers.map((each) => CommentManager.postComment(moment, each, answered)));
}

const unread: unknown[] = [];

/** What the app has heard by itself of unread notices, from now on. */
export function watch() {
  CommentManager.commentNotifier.subscribe(({ code, data }) => {
    if (code !== CommentEvent.ON_UNREAD_UPDATE) return;
    unread.push([data.familyId, data.unReadCount, data.userName]);
  });
}

export const getLastUnread = () => unread.at(-1);

/** Saves the first photo of a moment. Gives its size on the phone and the states on the way. */
export async function savePhoto(familyId: string, momentId: string) {
  const card = await MomentFetcher.getMoment(familyId, momentId);
  const url = card?.thumbnails?.[0]?.url ?? '';
  const states = new Set<string>();
  const path = `${VogDownloaderManager.getSaveDir()}/IMG_1.jpg`;
  await new Promise<void>((resolve) => {
    VogDownloaderManager.registerDownloadListener(({ state }) => {
      states.add(state);
      if (state !== 'running') resolve();
    });
    void VogDownloaderManager.enqueue({ url, fileName: 'IMG_1.jpg' });
  });
  const { width } = await createImageBitmap(await files.open(path));
  return { states: [...states], isPhoto: width > 0 };
}
