import { type CSSProperties, useEffect, useState } from 'react';
import type { ZTabHelper } from '../album/tabs/feeds_tab_item';
import { TabSlide } from '../album/tabs/tab_slide';
import { ZTabBar } from '../album/tabs/z_tab_bar';
import { Sample, Samples } from './sample';

const names = ['果果', '糖糖、乐乐', '小禾', '小米、豆豆、安安', '圆圆', '我的宝贝'];
const labels = names.map((label) => ({ id: label, label }));

/** What the album's own tabs don't show: labels, the line below them, and the order from the right. */
export function TabBarSamples() {
  return (
    <Samples title="标签栏">
      <Sample name="ZTabBar">
        <TabBar tabs={labels.slice(0, 3)} />
      </Sample>
      <Sample name="ZTabBar, isScrollable">
        <TabBar tabs={labels} isScrollable />
      </Sample>
      <Sample name="ZTabBar, rtl">
        <TabBar tabs={labels} isScrollable direction="rtl" />
      </Sample>
    </Samples>
  );
}

interface TabBarProps {
  tabs: readonly ZTabHelper[];
  isScrollable?: boolean;
  direction?: CSSProperties['direction'];
}

function TabBar({ tabs, isScrollable, direction }: TabBarProps) {
  const [slide] = useState(() => new TabSlide(() => {}));
  useEffect(() => {
    const ids = tabs.map(({ id }) => id);
    slide.follow(ids, ids[0]);
  }, [slide, tabs]);
  return (
    <div style={{ direction }}>
      {/* Stands for the pages. */}
      <div ref={slide.attach} />
      <ZTabBar tabs={tabs} slide={slide} isScrollable={isScrollable} />
    </div>
  );
}
