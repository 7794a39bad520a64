/*
 * Puts the sample sections under one another on a single page, in the order in which they are
 * written here. The sections take no props: the page neither passes anything between them nor
 * waits for them. A new section therefore needs only its import and a place among the children.
 */
import { AlbumSamples } from './album_samples';
import { ArticleCommentSamples } from './article_comment_samples';
import { ArticleSamples } from './article_samples';
import { DialogSamples } from './dialog_samples';
import { DownloadSamples } from './download_samples';
import { EditingSamples } from './editing_samples';
import { FeedListSamples } from './feed_list_samples';
import { FeedSamples } from './feed_samples';
import { InteractionSamples } from './interaction_samples';
import { ListSamples } from './list_samples';
import { MessageSamples } from './message_samples';
import { MomentSamples } from './moment_samples';
import { PictureSamples } from './picture_samples';
import { PullSamples } from './pull_samples';
import { QueueSamples } from './queue_samples';
import { RelativesSamples } from './relatives_samples';
import { ReportSamples } from './report_samples';
import { SamplePage } from './sample_page';
import { StateSamples } from './state_samples';
import { TabBarSamples } from './tab_bar_samples';
import { VideoSamples } from './video_samples';
import { ViewerSamples } from './viewer_samples';
import { WidgetSamples } from './widget_samples';

/** Every view that pages share, in its states. */
export function GalleryPage() {
  // Showing the page mounts the sections together, so what they do in their effects starts here,
  // such as the card builders that the feed lists register. The test of this page also counts on
  // more than fifty buttons among them.
  return (
    <SamplePage title="画廊" name="gallery">
      <DialogSamples />
      <StateSamples />
      <PictureSamples />
      <FeedSamples />
      <VideoSamples />
      <FeedListSamples />
      <InteractionSamples />
      <ViewerSamples />
      <AlbumSamples />
      <ArticleSamples />
      <ArticleCommentSamples />
      <DownloadSamples />
      <EditingSamples />
      <ListSamples />
      <MessageSamples />
      <MomentSamples />
      <QueueSamples />
      <RelativesSamples />
      <TabBarSamples />
      <WidgetSamples />
      <PullSamples />
      <ReportSamples />
    </SamplePage>
  );
}
