import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { eventBus } from '../../shell/events/event_bus';
import { PageController } from '../../toolkit/page_controller';
import { MultiTabPage } from './multi_tab_page';

const controller = new PageController();
const onSelectedDoubleTap = vi.fn();
const getTab = (name: string) => screen.getByRole('tab', { name });

/** The label of the selected tab, and the page in sight. */
function read() {
  const tab = screen.getByRole('tab', { selected: true }).element();
  const pages = screen.getByRole('tabpanel').elements();
  return [
    tab.textContent,
    ...pages.filter((page) => page.checkVisibility()).map((page) => page.textContent),
  ];
}

beforeEach(async () => {
  controller.jumpToPage(0);
  onSelectedDoubleTap.mockClear();
  const items = ['Album', 'Relatives', 'Mine'].map((text) => ({
    iconPath: 'assets/images/tabs/home.png',
    activeIconPath: 'assets/images/tabs/home_selected.png',
    text,
    page: `${text} page`,
    onSelectedDoubleTap,
  }));
  await render(
    <MultiTabPage
      configuration={{
        items,
        showMiddleItem: false,
        tabBottomAppBarHeight: 59,
        tabBottomAppBarIconHeight: 32,
        pageController: controller,
        initIndex: 0,
      }}
    />,
  );
});

test('tabs and page follow a tap, the arrow keys and whoever else moves the pages', async () => {
  expect(read()).toEqual(['Album', 'Album page']);
  await getTab('Mine').click();
  expect(read()).toEqual(['Mine', 'Mine page']);
  await userEvent.keyboard('{ArrowRight}');
  expect(read()).toEqual(['Album', 'Album page']);
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}');
  expect(read()).toEqual(['Relatives', 'Relatives page']);
  expect(document.activeElement).toBe(getTab('Relatives').element());
  controller.jumpToPage(0);
  await expect.poll(() => read()).toEqual(['Album', 'Album page']);
});

test('only a double tap on the selected tab counts as one', async () => {
  await getTab('Relatives').dblClick();
  expect(read()).toEqual(['Relatives', 'Relatives page']);
  expect(onSelectedDoubleTap).not.toHaveBeenCalled();
  await getTab('Album').click();
  await getTab('Album').tripleClick();
  expect(onSelectedDoubleTap).toHaveBeenCalledOnce();
});

test('the guide shows up once and leads to the relatives', async () => {
  const jumpToPage = (index: unknown) => controller.jumpToPage(index as number);
  eventBus.on('JUMP_TO_PAGE', jumpToPage);
  const guide = screen.getByRole('button', { name: '邀请家人' });
  expect(guide.query()).toBeNull();

  eventBus.emit('EVENT_VOG_INVITATION_TAB_GUIDE', { familyId: '1' });
  await expect.element(guide).toBeVisible();
  // Else the keyboard comes to it only after all that the page holds.
  const page = screen.getByRole('tabpanel').element();
  expect(guide.element().compareDocumentPosition(page)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
  await guide.click();
  expect(read()).toEqual(['Relatives', 'Relatives page']);
  eventBus.emit('EVENT_VOG_INVITATION_TAB_GUIDE', { familyId: '1' });
  await getTab('Mine').click();
  expect(guide.query()).toBeNull();
  eventBus.off('JUMP_TO_PAGE', jumpToPage);
});

test('the publish button has its place between the first two of three tabs', async () => {
  const items = ['a', 'b', 'c'].map((text) => ({
    iconPath: '',
    activeIconPath: '',
    text,
    page: '',
  }));
  const sizes = { tabBottomAppBarHeight: 59, tabBottomAppBarIconHeight: 32 };
  const configuration = {
    items,
    ...sizes,
    showMiddleItem: true,
    centerItemText: 'new',
    initIndex: 1,
  };
  const { container } = await render(<MultiTabPage configuration={configuration} />);
  expect(container.querySelector('[role=tablist]')).toHaveTextContent('anewbc');
  expect(container.querySelector('[aria-selected=true]')).toHaveTextContent('b');
});
