import { RoleType } from '../src/family/role_type';
import { MediaType } from '../src/platform/host_api/gallery_channel';
import type { Album } from './album';
import { type Family, findPerson } from './families';
import { getFileUrl } from './file_routes';
import type { Talk } from './interactions';
import type { Media, MomentFile } from './moment_medias';
import { getRevision, type Moment } from './moments';
import { getStorageUrl } from './requests';

/** A moment as the app's timeline shows it. One value of a wrong kind, and it shows no moment at all. */
export function showMoment(album: Album, family: Family, moment: Moment) {
  const { momentId, familyId, uid, status, momentTime, rank, text, medias } = moment;
  return {
    id: momentId,
    family_id: familyId,
    status,
    publish_time: momentTime,
    rank,
    revision: getRevision(moment),
    content: text,
    thumbnails: medias.map(showThumbnail),
    videos: medias.flatMap(showVideo),
    source_info: showAuthor(album, family, uid),
    ...showTalk(album, family, moment),
  };
}

/** Also what nobody likes has its entry: the app adds a like there before the server has answered. */
export function showTalk(
  album: Album,
  family: Family,
  { likes, comments, lastInteractionTime }: Talk,
) {
  return {
    interactives: [
      {
        type: 'like',
        count: likes.length,
        users: likes.map((uid) => showPerson(album, family, uid)),
      },
    ],
    comments: comments.map(({ commentId, uid, text, createdAt, answered }) => {
      const { name, image } = showPerson(album, family, uid);
      return {
        comment_id: commentId,
        comment_ref_id: answered?.commentId,
        user_id: uid,
        user_name: name,
        user_image: image,
        message: text,
        create_time: createdAt,
      };
    }),
    last_interaction_time: lastInteractionTime,
  };
}

/** The first picture that a moment has, if any has come yet. */
export function showPicture({ medias }: Moment) {
  const picture = medias.map(getPicture).find(Boolean);
  return picture && showFile(picture);
}

function getPicture({ isVideo, file, cover }: Media) {
  return isVideo ? cover : file;
}

function showThumbnail(media: Media) {
  const { index, isVideo, clientId } = media;
  const picture = getPicture(media);
  return {
    index,
    src_file_type: isVideo ? MediaType.video : MediaType.photo,
    client_id: clientId,
    ...(picture && showFile(picture)),
  };
}

function showVideo({ index, isVideo, file }: Media) {
  if (!isVideo || !file) return [];
  const { url, ...video } = showFile(file);
  return { index, play_url: url, length: file.duration, ...video };
}

function showFile({ fid, type, size, width, height }: MomentFile) {
  return { fid, url: getFileUrl(fid), format: type, size, width, height };
}

/** Whoever has no avatar is shown by the picture of their role, which the app has. */
export function showAuthor(album: Album, family: Family, uid: string) {
  const { image, ...author } = showPerson(album, family, uid);
  const { roleType } = findPerson(family, uid) ?? {};
  return { ...author, image: image ?? RoleType.getDefaultAvatarByRoleType(roleType) };
}

/** Somebody by what the family calls them, or did when they left. */
export function showPerson({ accounts }: Album, family: Family, uid: string) {
  const person = findPerson(family, uid);
  // Of those who had left before that was kept, only their own name is known.
  const account = person ? undefined : accounts.get(uid);
  const avatar = person?.avatar ?? account?.avatar;
  return {
    id: uid,
    name: person?.nickname ?? account?.nickName,
    image: avatar ? getStorageUrl(avatar) : undefined,
  };
}
