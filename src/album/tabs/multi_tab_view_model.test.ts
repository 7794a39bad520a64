import { expect, test } from 'vitest';
import {
  ReceiveUnreadMsgAction,
  StartScrollAction,
  SwitchFamilyAction,
  UpdateFamilyAction,
} from '../../album_state/album_actions';
import { albumReducers } from '../../album_state/album_reducers';
import { initialAlbumState } from '../../album_state/album_state';
import { FamilyData } from '../../family/family_item';
import { Store } from '../../toolkit/store';
import { createViewModelReader } from './multi_tab_view_model';

/** Families by the user's role and the children's initials, as "parent:ab friend:c". */
function update(families: string) {
  const data = families.split(' ').map((family, index) => {
    const [group = '', kids = ''] = family.split(':');
    const names = [...kids].map((nickname) => ({ nickname }));
    return { family_id: `${index}`, group_type: group, kids: names };
  });
  return new UpdateFamilyAction(FamilyData.fromJson({ data: families ? data : [] }));
}

test.each([
  ['', undefined, '', 'Normal', undefined, false],
  ['parent:a', undefined, 'a', 'Big', 'a', true],
  ['grand_parent:a', undefined, 'a', 'Big', 'a', true],
  ['parent:ab', undefined, 'a、b', 'Normal', 'a、b', true],
  ['parent:a friend:b', '1', 'a b', 'Normal', 'b', false],
  ['other_kinship:a friend:b', undefined, '我的宝贝 a b', 'Normal', 'a', false],
  ['other_kinship:a', 'add', '我的宝贝 a', 'Normal', '我的宝贝', false],
])('the families "%s" with %s in front', (families, id, titles, tabType, active, canPublish) => {
  const store = new Store(initialAlbumState, albumReducers);
  store.dispatch(update(families));
  if (id) store.dispatch(new SwitchFamilyAction(id));
  const model = createViewModelReader(store)();
  const shown = [model.tabs.map(({ title }) => title).join(' '), model.tabType];
  expect([...shown, model.activeTab?.title, model.showPublishBtn]).toEqual([
    titles,
    tabType,
    active,
    canPublish,
  ]);
});

test('the tabs change only with what they show', () => {
  const store = new Store(initialAlbumState, albumReducers);
  store.dispatch(update('parent:a parent:b'));
  const read = createViewModelReader(store);
  const model = read();
  store.dispatch(new StartScrollAction());
  store.dispatch(update('parent:a parent:b'));
  expect(read()).toBe(model);
  store.dispatch(new ReceiveUnreadMsgAction('1', 3, ''));
  expect(read().tabs[1]).toMatchObject({ unreadItem: { unreadCount: 3 } });
});
