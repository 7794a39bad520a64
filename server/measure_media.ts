import { ALL_FORMATS, FilePathSource, HLS, Input } from 'mediabunny';
import sharp from 'sharp';

/** As one sees it, upright. The duration is in milliseconds. */
interface Measures {
  readonly width?: number;
  readonly height?: number;
  readonly duration?: number;
}

/** Not playlists: they name other files of this computer, which would be read too. */
const formats = ALL_FORMATS.filter((format) => format !== HLS);

/** Whoever uploads may send anything: what can't be read has no measures. */
export async function measureMedia(path: string, type: string): Promise<Measures> {
  try {
    return await (type.startsWith('video/') ? measureVideo(path) : measurePicture(path));
  } catch {
    return {};
  }
}

async function measurePicture(path: string) {
  const { autoOrient } = await sharp(path).metadata();
  return autoOrient;
}

async function measureVideo(path: string) {
  const input = new Input({ formats, source: new FilePathSource(path) });
  try {
    const track = await input.getPrimaryVideoTrack();
    const duration = Math.round((await input.computeDuration()) * 1000);
    return {
      width: await track?.getDisplayWidth(),
      height: await track?.getDisplayHeight(),
      duration,
    };
  } finally {
    input.dispose();
  }
}
