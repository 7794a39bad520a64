import type { BaseItem } from '../../feed/base_item';
import { FeedItem } from '../../moments/feed_item';
import { callServer } from '../../shell/network/call_server';

interface HistoryPage {
  /** That of the last moment there is. */
  readonly rank?: string;
  readonly size?: number;
}

/** What the family has published long after its date. */
class History {
  /** When the newest card of the timeline was published, in epoch milliseconds. */
  lastMomentTime: number | undefined;
  /** Up to where the timeline has told of earlier moments. */
  sRank: string | undefined = '';

  setTopItem({ publishTime }: BaseItem, { sRank }: { sRank?: string } = {}) {
    this.lastMomentTime = publishTime;
    this.sRank = sRank;
  }

  /** Gives nothing when the page can't be loaded. */
  async momentHistoryList(familyId: string, { rank, size = 10 }: HistoryPage = {}) {
    const { code, data } = await callServer('get', '/1/vog/moment/history', {
      query: {
        family_id: familyId,
        ...(rank !== undefined && { rank }),
        size,
        last_moment_time: this.lastMomentTime ?? '',
        since_rank: this.sRank ?? '',
      },
    });
    if (code !== 0 || !Array.isArray(data)) return undefined;
    return data.map((card) => FeedItem.fromJson(card));
  }
}

export const MomentHistory = new History();
