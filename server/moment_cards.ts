import type { FastifyRequest } from 'fastify';
import type { Album } from './album';
import { type Family, findMember } from './families';
import { getFileUrl } from './file_routes';
import type { Media, MomentFile } from './moment_medias';
import type { Moment } from './moments';
import { getStorageUrl } from './requests';

/** A moment as the app's timeline shows it. One value of a wrong kind, and it shows no moment at all. */
export function showMoment(request: FastifyRequest, album: Album, family: Family, moment: Moment) {
  const { momentId, familyId, uid, status, momentTime, rank, text, medias } = moment;
  return {
    id: momentId,
    family_id: familyId,
    status,
    publish_time: momentTime,
    rank,
    content: text,
    thumbnails: medias.map((media) => showThumbnail(request, media)),
    videos: medias.flatMap((media) => showVideo(request, media)),
    source_info: showPerson(request, album, family, uid),
    interactives: [],
    comments: [],
  };
}

function showThumbnail(request: FastifyRequest, { index, isVideo, clientId, file, cover }: Media) {
  const picture = isVideo ? cover : file;
  return {
    index,
    src_file_type: isVideo ? 3 : 1,
    client_id: clientId,
    ...(picture && showFile(request, picture)),
  };
}

function showVideo(request: FastifyRequest, { index, isVideo, file }: Media) {
  if (!isVideo || !file) return [];
  const { url, ...video } = showFile(request, file);
  return { index, play_url: url, length: file.duration, ...video };
}

function showFile(request: FastifyRequest, { fid, type, size, width, height }: MomentFile) {
  return { fid, url: getFileUrl(request, fid), format: type, size, width, height };
}

/** Somebody by what the family calls them. Who has left it has only their own name. */
function showPerson(request: FastifyRequest, { accounts }: Album, family: Family, uid: string) {
  const { nickName, avatar } = accounts.get(uid) ?? {};
  return {
    id: uid,
    name: findMember(family, uid)?.nickname ?? nickName,
    image: avatar ? getStorageUrl(request, avatar) : undefined,
  };
}
