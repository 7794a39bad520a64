import { MediaInfo } from '../feed/base_item';
import { FeedImage, FeedItem } from '../moments/feed_item';
import { assetUrl } from '../ui/asset_url';

const words = '今天第一次自己走了三步，从沙发走到奶奶怀里。大家都在鼓掌，宝贝也跟着拍手。';
const picture = new URL(assetUrl('assets/welcome.png', 'user'), location.href).href;
const hour = 3_600_000;

/** Made-up moments, six hours apart, with texts of all lengths and up to nine pictures. */
export function makeMoments(count: number) {
  const now = Date.now();
  return Array.from({ length: count }, (_, index) => {
    const publishTime = now - index * 6 * hour;
    return FeedItem.of({
      id: `sample ${index}`,
      publishTime,
      rank: String(publishTime),
      content: words.slice(0, (index * 7) % words.length),
      sourceInfo: MediaInfo.of({ id: '1', name: '妈妈' }),
      thumbnails: Array.from({ length: index % 10 }, () => FeedImage.of({ url: picture })),
    });
  });
}
