import { expect, test } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FamilyItem } from '../../family/family_item';
import { afterFrame } from '../../platform/after_frame';
import { FeedTab } from './feed_tab';
import type { FeedsTabItem, TabType } from './feeds_tab_item';

const familyItem = FamilyItem.of({ familyId: 'a' });
const tabs: FeedsTabItem[] = [
  { type: 'family', id: 'a', title: 'a', familyItem, unreadItem: undefined },
];

function Album({ tabType }: { tabType: TabType }) {
  return (
    <div style={{ position: 'fixed', inset: 0 }}>
      <FeedTab
        tabType={tabType}
        feedsTabItems={tabs}
        activeId="a"
        feedsTabBarBuilder={({ title }) => title}
        feedsTabViewBuilder={buildPage}
        onPositionChange={() => {}}
      />
    </div>
  );
}

const buildPage = () => <p style={{ height: 5000, margin: 0 }}>page</p>;

test('a header that has gone stays gone when it becomes higher', async () => {
  const { rerender } = await render(<Album tabType="Big" />);
  const page = screen.getByText('page').element();
  page.parentElement?.parentElement?.scrollTo({ top: 1000 });
  await afterFrame();
  await rerender(<Album tabType="Normal" />);
  await afterFrame();
  const { bottom } = screen.getByRole('tablist').element().getBoundingClientRect();
  expect(bottom).toBeLessThanOrEqual(0);
});
