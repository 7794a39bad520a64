import { vi } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { JuxKpxPlugin } from '../../shell/plugins/jux_kpx_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';

export interface TestMedia {
  readonly path: string;
  /** By it and the time the next phone knows it again. */
  readonly displayName?: string;
  /** Epoch milliseconds. */
  readonly dateAdded: number;
  /** Null if the phone can say nothing of it. */
  readonly isChild?: boolean | null;
  readonly mediaType?: 1 | 3;
  readonly duration?: number;
}

type Filter = Parameters<typeof JuxMediaPlugin.getMediasCount>[0];

/** A phone's gallery and its detection, as tests of scans play them. */
export class TestGallery {
  /** The newest first. */
  medias: readonly TestMedia[] = [];
  isDenied = false;
  /** An Android phone has only paths. */
  hasIdentifiers = true;
  /** The paths that have been looked at. */
  readonly detected: string[] = [];
  /** Is called before each answer, and may fail the call. */
  onAsk = (_method: string, _path?: string): void | Promise<void> => {};

  constructor() {
    const host = connectTestHost();
    for (const name of [
      'host',
      'zq.flarn.io/userTrack',
      'jux_baseframework_plugin',
      'jux_kpx_plugin',
      'jux_media_plugin',
    ]) {
      host.handle(name, () => null);
    }
    host.handle('zq_account_plugin', () => ({ uid: '7' }));
    vi.spyOn(JuxMediaPlugin, 'getMediasCount').mockImplementation(async (window) => {
      await this.onAsk('count');
      return this.isDenied
        ? { result: 'denied' }
        : { result: 'success', count: this.#list(window).length };
    });
    vi.spyOn(JuxMediaPlugin, 'loadMediasWithOption').mockImplementation(async (page = {}) => {
      await this.onAsk('page');
      if (this.isDenied) return { result: 'denied' };
      const medias = this.#list(page).slice(page.startIndex, page.expectCount);
      return { result: 'success', medias: medias.map((media) => this.#describe(media)) };
    });
    vi.spyOn(JuxMediaPlugin, 'saveMediaToFile').mockImplementation(async ({ imageKey }) => {
      await this.onAsk('file', imageKey);
      return { path: `/files/${imageKey}` };
    });
    vi.spyOn(JuxKpxPlugin, 'detectBaby').mockImplementation(async (path, ...args) => {
      await this.onAsk('detect', path);
      this.detected.push(path);
      const media = this.medias.find((media) => media.path === path);
      const canLook = media && media.isChild !== null;
      args[5]({ data: { result: canLook ? [media.isChild === false ? 0.1 : 0.9] : [] } });
    });
  }

  #list({ startTime, endTime, excludeLike }: Filter = {}) {
    return this.medias.filter(
      ({ path, dateAdded }) =>
        dateAdded / 1000 <= (startTime ?? Infinity) &&
        dateAdded / 1000 >= (endTime ?? 0) &&
        !excludeLike?.some((word) => path.includes(word)),
    );
  }

  #describe({ path, displayName, dateAdded, mediaType = 1, duration = 5000 }: TestMedia) {
    return {
      path,
      localIdentifier: this.hasIdentifiers ? path : undefined,
      display_name: displayName,
      date_added: dateAdded,
      media_type: mediaType,
      duration,
    };
  }
}
