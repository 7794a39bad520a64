/*
 * Serves two public GET routes under /shared/:code: an HTML page for the moment that the code
 * finds, and the single files this page points to. Both look the moment up anew for each request,
 * so neither relies on what an earlier visit saw. The page is put together from plain strings by
 * drawMoment, drawMedia and drawSheet, and the URLs that drawMedia writes are the ones the second
 * route answers. That route sends a picture drawn for the request or else a copy from the
 * PublicCopies that both routes share.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Album } from './album';
import { childHead } from './child_head';
import { escapeHtml, publicPage, sendPage } from './html_page';
import { limitRange } from './media_gateway';
import type { Media, MomentFile } from './moment_medias';
import { isThere, type Moment } from './moments';
import { PublicCopies } from './public_copies';
import { getOrigin, Refusal } from './requests';
import { drawPublicPicture, sendContent, sendPicture } from './send_file';

/**
 * The path must match the page route below, and drawMedia writes the same prefix for the files.
 */
export function getSharedUrl(request: FastifyRequest, code: string) {
  return `${getOrigin(request)}/shared/${code}`;
}

/**
 * What the link of a shared moment opens, for anybody: the moment as it is now, with its photos and
 * videos. Where and when they were taken stays in the family.
 */
export function addSharedPage(app: FastifyInstance, { files, moments }: Album) {
  const copies = new PublicCopies(files);

  app.get<{ Params: { code: string } }>(
    '/shared/:code',
    publicPage,
    async ({ params: { code } }, reply) => {
      const moment = moments.findShared(code);
      if (isThere(moment)) {
        // Medias without a file and videos that can have no public copy are left out, so the page
        // shows no player whose source would answer 404. The layout in drawMoment then depends on
        // what is left, not on what the moment holds.
        const medias = moment.medias.filter(
          ({ isVideo, file }) => file && !(isVideo && copies.isImpossible(file)),
        );
        return sendPage(reply, { style, body: drawMoment(code, { ...moment, medias }) });
      }
      reply.code(404);
      // A moment that was found but is no longer there was deleted; none at all means that the
      // code is unknown or cut short. Both are a 404 and differ only in their words.
      const [title, hint] = moment
        ? ['这条记录已删除', '照片和视频也一起删除了。']
        : ['找不到这条记录', '它已删除，或者链接不完整。'];
      return sendPage(reply, {
        style,
        body: drawSheet(`<h1>${title}</h1><p>${hint}</p>`, 'narrow missing'),
      });
    },
  );

  app.get<{ Params: { code: string; fid: string } }>(
    '/shared/:code/:fid',
    {
      // Browsers ask each time: the moment may be deleted meanwhile.
      onSend: async (_request, reply) => void reply.header('Cache-Control', 'private, no-cache'),
    },
    async (request, reply) => {
      const { code, fid } = request.params;
      // An unknown code leaves no medias and so ends in the same 404 as an unknown fid.
      const { medias = [], uid = '' } = moments.findShared(code) ?? {};
      // The fid has to be the file or the cover of a media in this very moment. Without this
      // check, one valid code would open the files of other moments.
      const media = medias.find(({ file, cover }) => file?.fid === fid || cover?.fid === fid);
      const file = media && files.get(fid);
      if (!file) throw new Refusal(404, 'The moment has no such file');
      // The quoted fid is the tag of the content. It is compared after the lookup, so a browser
      // may reuse what it has only while the moment still lists the file.
      if (request.headers['if-none-match'] === `"${fid}"`) return reply.code(304).send();
      // The cover of a video is a picture: with file "a" and cover "b", only a request for "a" is
      // one for a video.
      const isVideo = media.isVideo && media.file?.fid === fid;
      // Strangers wait as if they were the author, whose files may take long.
      const picture = isVideo
        ? undefined
        : await drawPublicPicture(request, files.getPath(fid), uid);
      if (picture) return sendPicture(reply, fid, picture);
      // Drawing may outlast the visitor, and then no copy is looked for.
      if (request.signal.aborted) return undefined;
      const copy = await copies.find(file, isVideo, uid);
      if (!copy) throw new Refusal(404, 'The file is for the family only');
      // sendContent gets the request itself, so the limited range has to stand in its headers
      // before the call.
      request.headers.range = limitRange(request.headers.range);
      return sendContent(request, reply, copy.path, { fid, ...copy });
    },
  );
}

function drawMoment(code: string, { momentTime, text, medias }: Moment) {
  // The family's day, wherever the server stands.
  const day = { dateStyle: 'long', timeZone: 'Asia/Shanghai' } as const;
  // A moment at 17:00 UTC on 1 May is dated 2 May here, as Shanghai is eight hours ahead.
  const date = new Date(momentTime).toLocaleDateString('zh-CN', day);
  // A moment of text alone counts too and gets the narrow sheet.
  const isAlone = medias.length < 2;
  const height = isAlone ? 600 : 360;
  const content = `
    <h1>${date}</h1>
    ${text && `<p>${escapeHtml(text)}</p>`}
    <div class="medias" style="--height: ${height}px">
      ${medias.map((media) => drawMedia(code, media, height)).join('')}
    </div>`;
  return drawSheet(content, isAlone ? 'narrow' : '');
}

function drawMedia(code: string, { isVideo, file, cover }: Media, height: number) {
  if (!file) return '';
  const { width, height: fileHeight } = file;
  // A missing or zero side gives a square instead of a division by zero. A photo of 4000 by 3000
  // gets 1.333.
  const ratio = width && fileHeight ? width / fileHeight : 1;
  const shape = `style="--ratio: ${ratio.toFixed(3)}"`;
  const getUrl = ({ fid }: MomentFile, size = '') => `/shared/${code}/${fid}${size}`;
  if (isVideo) {
    const poster = cover ? `poster="${getUrl(cover, '?width=1280')}"` : '';
    return `<video ${shape} src="${getUrl(file)}" ${poster} preload="metadata"
      controls playsinline></video>`;
  }
  // The browser picks a width by the sizes below. Among several medias, a photo of ratio 1.5 is up
  // to 1.5 * 360 = 540px wide, so a screen of double density needs 1080 pixels and can take the
  // 1280 one.
  const sizes = [640, 1280].map((size) => `${getUrl(file, `?width=${size}`)} ${size}w`);
  return `<img ${shape} alt="照片" loading="lazy" srcset="${sizes.join(', ')}"
    sizes="(min-width: 720px) ${Math.round(ratio * height)}px, 100vw" />`;
}

/** A child looks over the upper edge of the sheet. */
function drawSheet(content: string, className = '') {
  // The content goes in as it is, so text that people typed must be escaped by the caller, as
  // drawMoment does.
  return `
    <svg viewBox="12 10 56 50" fill="none" stroke="#2b2b35" stroke-width="2.2"
      stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">
      <g transform="translate(8 7)">${childHead}</g>
    </svg>
    <main class="${className}">${content}</main>
    <footer><b>禾苗册</b>全家一起用的宝贝成长相册</footer>`;
}

/**
 * Needs --ratio on each picture or video, from drawMedia, and --height on their container, from
 * drawMoment. In wide windows both the basis and the growth follow the ratio, which keeps a row
 * equally high: ratio 1.5 at height 360 starts at 378px and stops at 540px.
 */
const style = `
  body {
    max-width: 960px;
    margin: 0 auto;
    padding: 24px 12px;
    background: #fffac9;
    color: #2b2b35;
    font: 16px / 1.7 system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif;
    overflow-wrap: anywhere;
  }
  svg { display: block; width: 84px; margin: 0 auto -2px }
  main {
    position: relative;
    padding: 24px 10px 10px;
    border: 2px solid;
    border-radius: 20px;
    background: #fff;
  }
  h1 { margin: 0 0 16px; font-size: 20px; line-height: 1.4; text-align: center }
  p {
    width: fit-content;
    max-width: 600px;
    margin: 0 auto 20px;
    padding: 0 8px;
    white-space: pre-wrap;
  }
  .medias { display: flex; flex-wrap: wrap; justify-content: center; gap: 8px }
  img, video {
    width: 100%;
    aspect-ratio: var(--ratio);
    border-radius: 12px;
    background: #f4f6f8;
    object-fit: cover;
    /* Photos may be as white as the sheet. */
    outline: 1px solid #2b2b3514;
    outline-offset: -1px;
  }
  .narrow { max-width: 680px; margin: auto }
  .missing { max-width: 400px; padding: 40px 16px; border: 2px dashed #9da0ad }
  .missing p { margin-bottom: 0 }
  footer { margin-top: 24px; color: #636470; font-size: 13px; text-align: center }
  b { display: block; color: #2b2b35; font-size: 15px }
  /* Rows of whole photos, each row as high as it takes to fill the sheet. */
  @media (min-width: 720px) {
    body { padding: 40px 24px }
    main { padding: 32px 24px 24px }
    img, video {
      flex: var(--ratio) 1 calc(var(--ratio) * var(--height) * 0.7);
      width: auto;
      min-width: 0;
      max-width: calc(var(--ratio) * var(--height));
    }
  }`;
