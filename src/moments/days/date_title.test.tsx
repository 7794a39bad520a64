import { expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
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
  { scale: 2, nickname: '小石头', isCut: false },
])('the day and the ages are whole, however long the names: %o', async (example) => {
  const { scale, nickname, isCut } = example;
  const { style } = document.documentElement;
  style.setProperty('--text-scale', String(scale));
  onTestFinished(() => void style.removeProperty('--text-scale'));
  const time = +new Date(2019, 11, 31);
  const kids = [2019, 2017].map((year) =>
    KidItem.of({ kidId: String(year), nickname, bornedDate: +new Date(year, 4, 11) }),
  );
  const { container } = await render(
    <div style={{ width: 255 }}>
      <TeskTheme>
        <DateTitle time={time}>
          <KidsDateInfo time={time} family={FamilyItem.of({ kids })} />
        </DateTitle>
      </TeskTheme>
    </div>,
  );
  const day = container.querySelector('h2');
  expect(day?.clientHeight).toBeLessThan(2 * 17 * scale);
  const ages = container.querySelector('h2 + span');
  expect(ages).toHaveTextContent(`${nickname} 7个月+${nickname} 2岁+`);
  const range = document.createRange();
  if (ages?.lastChild) range.selectNode(ages.lastChild);
  const end = container.getBoundingClientRect().left + 255;
  expect(range.getBoundingClientRect().right).toBeLessThanOrEqual(end);
  const names = screen.getByText(nickname, { exact: true }).elements();
  const areCut = names.map((name) => name.scrollWidth > name.clientWidth);
  expect(areCut).toEqual([isCut, isCut]);
});
