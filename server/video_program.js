import { open, stat } from 'node:fs/promises';
import {
  ALL_FORMATS,
  Conversion,
  CustomSource,
  FilePathTarget,
  HLS,
  Input,
  Mp4OutputFormat,
  Output,
} from 'mediabunny';
import { answerServer } from './answer_server.js';

/** Not playlists: they name other files of this computer, which would be read too. */
const formats = ALL_FORMATS.filter((format) => format !== HLS);

/** More bytes than any real video wants at once. They don't count as the program's own memory. */
const maxRead = 64 * 1024 * 1024;

/** How many bytes a copy may have more than the video: its tables can be longer. */
const maxMore = 10 * 1024 * 1024;

/** @param {string} path */
async function openVideo(path) {
  const file = await open(path);
  const source = new CustomSource({
    getSize: async () => (await file.stat()).size,
    async read(start, end) {
      if (end - start > maxRead) throw new Error('No video has such parts');
      const piece = new Uint8Array(end - start);
      await file.read(piece, 0, piece.length, start);
      return piece;
    },
    prefetchProfile: 'fileSystem',
  });
  return new Input({ formats, source });
}

/** @param {Input} input */
async function measure(input) {
  const track = await input.getPrimaryVideoTrack();
  const duration = (await input.getDurationFromMetadata()) ?? (await input.computeDuration());
  return {
    width: await track?.getDisplayWidth(),
    height: await track?.getDisplayHeight(),
    duration: Math.round(duration * 1000),
  };
}

/**
 * Copies picture and sound as they are, and nothing else.
 * @param {Input} input
 * @param {string} path
 * @param {number} size
 */
async function copy(input, path, size) {
  const target = new FilePathTarget(path);
  // A thousand frames can lie at one place, and would fill the disk as copies.
  const growing = new Promise((_, fail) => {
    target.on('write', ({ end }) => {
      if (end > size + maxMore) fail(new Error('The copy would be larger'));
    });
  });
  const output = new Output({ format: new Mp4OutputFormat(), target });
  const copying = await Conversion.init({
    input,
    output,
    tags: {},
    copy: { mode: 'forced' },
    showWarnings: false,
  });
  if (copying.discardedTracks.length > 0) throw new Error('Something of it would be missing');
  await Promise.race([copying.execute(), growing]);
  return {};
}

answerServer(async (/** @type {{ path: string, copyPath?: string }} */ { path, copyPath }) => {
  const input = await openVideo(path);
  const { size } = await stat(path);
  return copyPath ? copy(input, copyPath, size) : measure(input);
});
