/*
 * Shows article widgets with fixed data, apart from two live parts. The subscription is read from
 * interactionCenter, and the button at the end changes it there, after which useChanges renders
 * the new label. The refresh controller links the pull container to a timer, which completes each
 * refresh after one second.
 */
import { useState } from 'react';
import { DetailPageBaseContainer } from '../articles/container/detail_page_base_container';
import { useItem } from '../articles/container/item';
import { BackBottomBar, StremaBottomBar } from '../articles/container/strema_bottom_bar';
import { interactionCenter } from '../articles/interactions/interaction_center_model';
import { ErrorTip } from '../articles/sections/error_tip';
import { WemediaAuthor } from '../articles/sections/wemedia_author';
import { RefreshController } from '../toolkit/pull_to_refresh/refresh_controller';
import { useChanges } from '../toolkit/use_changes';
import { AppTheme, lightAppTheme } from '../ui/theme/app_theme';
import { Actions, Sample, Samples } from './sample';

/**
 * Months count from zero, so this is 7 March 2027.
 */
const author = { url: '', name: '小苗妈妈', createTime: new Date(2027, 2, 7), isVip: true };

/** What the page of an article doesn't show, or only when something is missing. */
export function ArticleSamples() {
  // The state isn't copied into this component, so a change made elsewhere to the same
  // subscription shows here too.
  const isFollowed = useChanges(interactionCenter.changes, () =>
    interactionCenter.isSubscribe('content', 'sample'),
  );
  // The initializer runs once, so the container and the timer keep using the same controller over
  // all renders.
  const [refresher] = useState(() => new RefreshController());
  return (
    <AppTheme>
      <Samples title="文章">
        <Sample name="WemediaAuthor">
          <WemediaAuthor size={40} {...author} />
          <WemediaAuthor size={24} {...author} />
          <AppTheme data={{ ...lightAppTheme, imageOpacity: 0.5 }}>
            <WemediaAuthor size={40} {...author} />
          </AppTheme>
        </Sample>
        <Sample name="DetailPageBaseContainer" height={96}>
          <DetailPageBaseContainer
            controller={refresher}
            enablePullDown
            onRefresh={() => setTimeout(() => refresher.refreshCompleted(), 1000)}
          >
            <ItemStatus />
          </DetailPageBaseContainer>
        </Sample>
        <Sample name="StremaBottomBar">
          <StremaBottomBar />
          <StremaBottomBar showComment />
        </Sample>
        <Sample name="BackBottomBar">
          <BackBottomBar />
        </Sample>
        <Sample name="ErrorTip">
          <ErrorTip />
        </Sample>
        <Actions
          actions={{
            // Label and action depend on the same flag, so they can't disagree. The void drops the
            // result of the call, and the handler returns nothing.
            [isFollowed ? '已订阅' : '订阅内容']: () =>
              void (isFollowed
                ? interactionCenter.unsubscribe('content', 'sample')
                : interactionCenter.subscribe('content', 'sample')),
          }}
        />
      </Samples>
    </AppTheme>
  );
}

/**
 * A component of its own, because useItem has to run below the container; called in
 * ArticleSamples, it would run above it. Without an item the paragraph stays empty.
 */
function ItemStatus() {
  return <p>{useItem()?.status}</p>;
}
