import { expect, onTestFinished, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { FamilyItem, KidItem } from '../../family/family_item';
import { lifecycle } from '../../platform/lifecycle';
import { TeskTheme } from '../../ui/theme/tesk_theme';
import { DateTitle } from './date_title';
import { KidsDateInfo } from './kids_date_info';

function comeBack() {
  lifecycle.change('paused');
  lifecycle.change('resumed');
}

test('a day gets its next name at midnight, or when the user comes back after it', async () => {
  const time = +new Date(2026, 4, 3, 23, 59);
  vi.useFakeTimers({ now: time, toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  comeBack();
  const { container } = await render(<DateTitle time={time} />);
  expect(container).toHaveTextContent('今天');
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(container).toHaveTextContent('昨天'));
  vi.setSystemTime(new Date(2026, 4, 5, 8));
  comeBack();
  await vi.waitFor(() => expect(container).toHaveTextContent('前天'));
  vi.useRealTimers();
});

test.each([
  { scale: 1, nickname: '小石头', isCut: false },
  { scale: 1.3, nickname: '小石头', isCut: false },
  { scale: 1.3, nickname: '小石头和他的小伙伴们', isCut: true },
])('an age is whole, however long the name: %o', async ({ scale, nickname, isCut }) => {
  const { style } = document.documentElement;
  style.setProperty('--text-scale', String(scale));
  onTestFinished(() => void style.removeProperty('--text-scale'));
  const time = +new Date(2019, 11, 31);
  const bornedDate = +new Date(2019, 0, 11);
  const kids = ['1', '2'].map((kidId) => KidItem.of({ kidId, nickname, bornedDate }));
  const { container } = await render(
    <div style={{ width: 255 }}>
      <TeskTheme>
        <DateTitle time={time}>
          <KidsDateInfo time={time} family={FamilyItem.of({ kids })} />
        </DateTitle>
      </TeskTheme>
    </div>,
  );
  const end = container.getBoundingClientRect().left + 255;
  const ages = [...container.querySelectorAll('h2 + span > span')];
  expect(ages.map((age) => age.textContent)).toEqual(Array(2).fill(`${nickname} 11个月+`));
  for (const { firstElementChild: name, lastChild: age } of ages) {
    const range = document.createRange();
    if (age) range.selectNode(age);
    expect(range.getBoundingClientRect().right).toBeLessThanOrEqual(end);
    expect(name && name.scrollWidth > name.clientWidth).toBe(isCut);
  }
});
