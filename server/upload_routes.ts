import type { Readable } from 'node:stream';
import type { FastifyInstance } from 'fastify';
import { integer, record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { getAccount } from './caller';
import { addsNothing } from './leave_room';
import { Refusal, read, succeed } from './requests';
import { Uploads } from './uploads';

class FileRequest extends record({
  familyId: text('space_id'),
  momentId: text('parent_id'),
  hash: text('hash'),
  size: integer('size'),
  type: text('content_type'),
}) {}

class UploadRequest extends record({ uploadId: text('upload_id') }) {}

class PieceRequest extends record({ offset: text('offset') }, UploadRequest) {}

/** What the phone's uploader asks for: it announces a file, sends it in pieces, and finishes it. */
export function addUploadRoutes(api: FastifyInstance, album: Album) {
  const uploads = new Uploads(album);

  api.post('/1/vog/file/upload/pre', async (request) => {
    const { uid } = getAccount(request);
    const keys = ['familyId', 'momentId', 'hash', 'size', 'type'] as const;
    const { familyId, momentId, size, type, ...sent } = read(FileRequest, request.body, ...keys);
    const hash = sent.hash.toLowerCase();
    if (!/^[\da-f]{64}$/.test(hash)) throw new Refusal(400, 'The hash is no SHA-256');
    if (size < 0) throw new Refusal(400, 'A file has a size');
    if (type.length > 100) throw new Refusal(400, 'No type is so long');
    return succeed(
      uploads.start(uid, { family_id: familyId, moment_id: momentId, hash, size, type }),
    );
  });

  api.post('/1/vog/file/upload/finish', async (request) => {
    const { uid } = getAccount(request);
    const { uploadId } = read(UploadRequest, request.body, 'uploadId');
    return succeed({ fid: await uploads.finish(uid, uploadId) });
  });

  // The phone's component aborts at this address.
  api.post('/1/vog/file/upload/status', addsNothing, async (request) => {
    const { uid } = getAccount(request);
    const { uploadId } = read(UploadRequest, request.body, 'uploadId');
    uploads.abort(uid, uploadId);
    return succeed();
  });

  api.register(async (pieces) => {
    // They stream to the disk as they come.
    pieces.removeAllContentTypeParsers();
    pieces.addContentTypeParser('*', (_request, body, done) => done(null, body));
    pieces.post('/1/vog/file/upload/auth', async (request) => {
      const { uid } = getAccount(request);
      const sent = read(PieceRequest, request.query, 'uploadId', 'offset');
      if (!/^\d{1,15}$/.test(sent.offset)) throw new Refusal(400, 'The offset is no number');
      const piece = request.body as Readable | undefined;
      if (!piece) throw new Refusal(400, 'The piece is missing');
      return succeed({
        offset: await uploads.write(uid, sent.uploadId, Number(sent.offset), piece),
      });
    });
  });
}
