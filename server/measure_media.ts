import { measurePicture } from './pictures';
import { measureVideo } from './videos';

/** As one sees it, upright. The duration is in milliseconds. */
interface Measures {
  readonly width?: number;
  readonly height?: number;
  readonly duration?: number;
}

/** Whoever uploads may send anything: what can't be read has no measures. */
export async function measureMedia(path: string, type: string, uid: string): Promise<Measures> {
  try {
    return await (type.startsWith('video/') ? measureVideo(path, uid) : measurePicture(path, uid));
  } catch {
    return {};
  }
}
