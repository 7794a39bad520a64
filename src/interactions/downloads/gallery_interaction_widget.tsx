import { useEffect, useEffectEvent, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import type { FeedItem } from '../../moments/feed_item';
import { eventBus } from '../../shell/events/event_bus';
import { useChanges } from '../../toolkit/use_changes';
import { DownloadCover } from './download_cover';
import { MediaDownload } from './media_download';

interface GalleryInteractionWidgetProps {
  /** The moment that the viewer shows. */
  feedItem: FeedItem;
  /** The place of the media in sight. */
  currentIndex: number;
  familyItem?: FamilyItem;
}

/** Saves the media in sight when the viewer's menu asks for it, and covers the page meanwhile. */
export function GalleryInteractionWidget({
  feedItem,
  currentIndex,
  familyItem,
}: GalleryInteractionWidgetProps) {
  const [download] = useState(() => new MediaDownload(familyItem));
  const progress = useChanges(download, () => download.progress);
  const media = feedItem.thumbnails?.[currentIndex];

  useEffect(download.attach, []);
  // One that is deleted leaves its place to another.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it ends with the media in sight
  useEffect(() => () => download.cancel(), [media]);

  const start = useEffectEvent((page: { feedItemId: string; currentIndex: number }) => {
    if (page.feedItemId !== feedItem.id || page.currentIndex !== currentIndex) return;
    download.start({
      url: feedItem.getCloudFileUrl(currentIndex),
      fileName: feedItem.downloadSrcName(currentIndex),
      mediaType: media?.srcFileType,
    });
  });
  useEffect(
    () =>
      eventBus.on('GALLERY_INTERACTION_DOWNLOAD', (page) =>
        download.askForNetwork(() => start(page)),
      ),
    [download],
  );

  return progress === undefined ? null : <DownloadCover progress={progress} />;
}
