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

test('with large text the ages still end where the head does', async () => {
  const { style } = document.documentElement;
  style.setProperty('--text-scale', '1.3');
  onTestFinished(() => void style.removeProperty('--text-scale'));
  const time = +new Date(2019, 11, 31);
  const kids = ['小米', '大豆豆'].map((nickname) => KidItem.of({ nickname, bornedDate: time }));
  const { container } = await render(
    <div style={{ width: 255 }}>
      <TeskTheme>
        <DateTitle time={time}>
          <KidsDateInfo time={time} family={FamilyItem.of({ kids })} />
        </DateTitle>
      </TeskTheme>
    </div>,
  );
  const { right } = container.querySelector('h2 + span')?.getBoundingClientRect() ?? {};
  expect(right).toBeLessThanOrEqual(container.getBoundingClientRect().left + 255);
});
