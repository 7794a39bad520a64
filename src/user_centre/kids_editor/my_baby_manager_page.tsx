import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { changeKidAvatar } from '../../family/change_kid_avatar';
import { AddBabyButton } from '../../relatives/create_family/add_baby_button';
import { AvatarPickerHeader } from '../../relatives/create_family/avatar_picker_header';
import { BabyPickerHeader } from '../../relatives/create_family/baby_picker_header';
import { BabySelector } from '../../relatives/create_family/baby_selector';
import { eventBus } from '../../shell/events/event_bus';
import type { PageParams } from '../../shell/router/app_pages';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { useKeyboardRoom } from '../../toolkit/use_keyboard_room';
import { useSingleRun } from '../../toolkit/use_single_run';
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { ErrorTipWidget } from '../../ui/page_states/error_tip_widget';
import { LoadingButton } from '../../ui/page_states/loading_button';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import { openAvatarPicker } from '../avatar_picker/open_avatar_picker';
import { showDeleteFamilyMenu } from './clear_family';
import { type EditedKid, KidsEditor } from './kids_editor';
import styles from './my_baby_manager_page.module.css';

/** After a tap on a picture, in milliseconds. */
const avatarTime = 2000;

/** Where a parent changes the children of a family. */
export function MyBabyManagerPage({
  family_id: familyId = '',
}: PageParams<'/flarn/mybaby_manager_page'>) {
  const route = useRoute();
  const page = useRef<HTMLDivElement>(null);
  const [editor] = useState(() => new KidsEditor(familyId));
  const { status, family, kids, isChanged } = useChanges(editor, () => editor.state);
  useKeyboardRoom(page);
  useEffect(() => void editor.load(), [editor]);

  const add = () => {
    flushSync(() => editor.add());
    page.current?.querySelector('section:last-of-type')?.scrollIntoView({ block: 'nearest' });
  };

  const [submit, isSubmitting] = useSingleRun(async () => {
    if (!(await editor.submit())) {
      Toast.show('修改失败');
      return;
    }
    route.close();
    eventBus.emit('EVENT_VOG_BABY_INFO_UPDATED');
  });

  const save = () => {
    if (flushSync(() => editor.validateAllInputs())) void submit();
    else page.current?.querySelector('[role=alert]')?.scrollIntoView({ block: 'center' });
  };

  return (
    <div ref={page} className={styles.page}>
      <NavHeader
        height={56}
        title="我的宝贝"
        left={<BackButton onTap={() => route.close()} />}
        right={
          <button
            type="button"
            className={styles.menu}
            aria-label="更多"
            disabled={!family || isSubmitting}
            onClick={() => family && showDeleteFamilyMenu(family)}
          >
            <AssetIcon item={menuIcon} />
          </button>
        }
      />
      <main className={styles.content}>
        {status === 'loading' && <VogLoadingWidget />}
        {status === 'failed' && <ErrorTipWidget showBtn onTap={() => void editor.load()} />}
        {status === 'ready' && (
          // What is changed while the page is saved would be lost.
          <div inert={isSubmitting}>
            {kids.map((kid, index) => (
              <KidBlock key={kid.key} {...{ editor, kid, index }} />
            ))}
            <AddBabyButton count={kids.length} onTap={add} />
          </div>
        )}
      </main>
      <footer className={styles.bar}>
        <LoadingButton
          btnWidth={200}
          btnHeight={56}
          enable={isChanged}
          btnBgColor={isChanged ? 'var(--primary)' : 'var(--emphasis40)'}
          btnRadius={30}
          btnText="保存修改"
          btnFontSize={17}
          loading={isSubmitting}
          progressSize={16}
          onButtonClick={save}
        />
      </footer>
    </div>
  );
}

const menuIcon = { asset: 'assets/three_dot.svg', package: 'jux_usercenter' };
const kidMenuIcon = { asset: 'assets/menu_dots.svg', package: 'moment_edit' };

interface KidBlockProps {
  editor: KidsEditor;
  kid: EditedKid;
  index: number;
}

/** One child. All but the first can be removed. */
function KidBlock({ editor, kid, index }: KidBlockProps) {
  const title = `第${index + 1}个宝贝`;
  return (
    <section className={styles.kid} aria-label={title}>
      <BabyPickerHeader title={title}>
        {index > 0 && (
          <button
            type="button"
            className={styles.kidMenu}
            aria-label={`${title}的菜单`}
            onClick={() => showMenu(() => editor.remove(kid))}
          >
            <AssetIcon item={kidMenuIcon} />
          </button>
        )}
      </BabyPickerHeader>
      <BabySelector
        babyInfo={kid}
        onBabyInfoChanged={(fields) => editor.changeFields(kid, fields)}
        showsErrors={kid.showsErrors}
      >
        <AvatarPickerHeader
          avatarUrl={kid.avatarUrl}
          onAvatarClick={() => changeAvatar(editor, kid)}
        />
      </BabySelector>
    </section>
  );
}

function showMenu(onRemove: () => void) {
  const callback = () =>
    showZQDialog({
      child: (
        <ConfirmDialog
          title="确定删除此宝贝信息？"
          desc="删宝贝仅去除信息展示，不会删除相册中照片和视频"
          onClickConfirm={onRemove}
        />
      ),
    });
  BottomSheetModal.showMenu([{ title: '删除此宝贝信息', callback }]);
}

function changeAvatar(editor: KidsEditor, kid: EditedKid) {
  PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
    if (!isGranted) return;
    openAvatarPicker(async (png) => {
      const url = await changeKidAvatar(editor.familyId, kid.kidId, png);
      if (url) editor.showAvatar(kid, url);
      return Boolean(url);
    });
  });
  setTimeout(() => editor.allowSave(), avatarTime);
}
