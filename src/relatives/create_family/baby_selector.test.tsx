import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import type { BabyInfo } from '../../family/baby_info';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { AvatarPickerHeader } from './avatar_picker_header';
import { BabySelector } from './baby_selector';

const onAvatarClick = vi.fn();

function Editor() {
  const [baby, setBaby] = useState<BabyInfo>({
    nickname: '小米',
    gender: 'F',
    birthday: new Date(2021, 2, 5),
    birthdayPicked: false,
  });
  return (
    <BabySelector
      babyInfo={baby}
      onBabyInfoChanged={(changes) => setBaby({ ...baby, ...changes })}
      showsErrors
    >
      <AvatarPickerHeader avatarUrl={undefined} onAvatarClick={onAvatarClick} />
    </BabySelector>
  );
}

test('a known kid is shown as it is, and the date picker starts with its birthday', async () => {
  await showTestPage(() => <Editor />);
  await expect.element(screen.getByRole('radio', { name: '女宝' })).toBeChecked();
  expect(screen.getByRole('alert').query()).toBeNull();
  await screen.getByRole('button', { name: '更换宝贝头像' }).click();
  expect(onAvatarClick).toHaveBeenCalledOnce();

  await screen.getByText('2021-03-05').click();
  await screen.getByRole('button', { name: '确认' }).click();
  await expect.element(screen.getByText('2021-3-5')).toBeVisible();
});
