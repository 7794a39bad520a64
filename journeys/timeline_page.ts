import type { Route } from 'playwright';
import type { Owner } from './account';
import { moveFinger, openPhone, press } from './phone';

/** The middle of the phone's screen, on the page around it. */
const middle = { x: 240, y: 450 };

/** Opens a phone whose user can look at the family's timeline. */
export async function openTimeline(owner: Owner) {
  const { phone, app } = await openPhone(owner);
  const main = app.locator('[class*="_scroller_"]').first();

  /** Waits for the album, whatever it has to show. */
  const show = () => app.getByRole('tab', { name: '小禾' }).waitFor();

  /** The pinned day, unless the next one pushes it, and the moments below it with their places. */
  const readScreen = () =>
    main.evaluate((main) => {
      const area = main.getBoundingClientRect();
      const pinned = document.elementFromPoint(area.left + 30, area.top + 29)?.closest('h2');
      const head = pinned?.parentElement?.getBoundingClientRect();
      const isWhole = head && head.top >= area.top;
      const moments = [...main.querySelectorAll('article')].flatMap((card) => {
        const { top, bottom } = card.getBoundingClientRect();
        const isInSight = bottom > area.top + 58 && top < area.bottom;
        return isInSight ? { text: card.querySelector('p')?.textContent ?? '', top } : [];
      });
      return { day: isWhole ? pinned?.textContent : undefined, moments };
    });

  async function scroll(distance: number) {
    await phone.mouse.move(middle.x, middle.y);
    await phone.mouse.wheel(0, distance);
    await phone.waitForTimeout(60);
  }

  return {
    phone,
    app,
    readScreen,
    scroll,
    show,

    async restart() {
      await phone.reload();
      await show();
    },

    async getTexts() {
      return (await readScreen()).moments.map(({ text }) => text);
    },

    /** Scrolls down until the list says how it ends, and gives all that there was on the way. */
    async readToEnd(end = '没有更多了') {
      const screens = [await readScreen()];
      while (!(await app.getByText(end).isVisible())) {
        await scroll(600);
        screens.push(await readScreen());
      }
      return screens;
    },

    /** The server says that too much has changed to be told one by one. */
    async reload(familyId: string) {
      const command = { family_id: familyId, action_type: 'UPDATE', action_time: `${Date.now()}` };
      await phone.route('**/moment/command?*', (route) =>
        route.fulfill({ json: { code: 0, data: [{ ...command, clean_cache: true }] } }),
      );
      await phone.getByLabel('Push message', { exact: true }).fill(JSON.stringify(command));
      await press(phone, 'Push');
    },

    async goToTop() {
      await main.evaluate((main) => main.scrollTo({ top: 0 }));
    },

    /** Counts the frames from now on, and those without any moment. */
    async watchForGaps() {
      const counts = await main.evaluateHandle((main) => {
        const counts = { all: 0, empty: 0 };
        const count = () => {
          counts.all++;
          if (!main.querySelector('article')) counts.empty++;
          requestAnimationFrame(count);
        };
        count();
        return counts;
      });
      return () => counts.jsonValue();
    },

    /** Says what becomes of the list's requests from now on. */
    async answer(handle: (route: Route) => Promise<void>) {
      await phone.unrouteAll();
      await phone.route('**/api/1/vog/moment?*', handle);
    },

    async pullByMouse() {
      await phone.mouse.move(middle.x, 300);
      await phone.mouse.down();
      await phone.mouse.move(middle.x, 700, { steps: 10 });
      await phone.mouse.up();
    },

    async pullByFinger() {
      await moveFinger(phone, [middle.x, 300], [middle.x, 700]);
    },
  };
}
