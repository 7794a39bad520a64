import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { BabyInfo } from '../../family/baby_info';
import { FamilyModel } from '../../family/family_model';
import { getFamilies } from '../../family/get_families';
import { eventBus } from '../../shell/events/event_bus';
import { busyRoute } from '../../shell/router/busy_route';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { useKeyboardRoom } from '../../toolkit/use_keyboard_room';
import { useSingleRun } from '../../toolkit/use_single_run';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { LoadingButton } from '../../ui/page_states/loading_button';
import { Toast } from '../../ui/toast/toast';
import { AddBabyButton } from './add_baby_button';
import { BabyPickerHeader } from './baby_picker_header';
import { BabySelector } from './baby_selector';
import { createFamily } from './create_family';
import styles from './create_family_page.module.css';
import { createFamilyDelegate, createFamilyTrack } from './create_family_track';
import { type ParentRole, ParentSelector } from './parent_selector';
import { validateInputs } from './validate_inputs';

interface Baby extends BabyInfo {
  readonly id: number;
  readonly showsErrors: boolean;
}

const familyIcon = (name: string) => ({ asset: `assets/${name}.png`, package: 'vog_family' });

let lastId = 0;

const createBaby = (): Baby => ({
  id: ++lastId,
  nickname: '',
  birthdayPicked: false,
  showsErrors: false,
});

const countFamilies = () => getFamilies(FamilyModel.lastFamilies).length;

const isEmpty = ({ nickname, gender, birthday }: Baby) => !(nickname || gender || birthday);

/**
 * Where a parent creates the family's album. Without any family there is no way back: only a new
 * family or an invitation leads on, here or on another phone.
 */
export function CreateFamilyPage() {
  const route = useRoute();
  const page = useRef<HTMLDivElement>(null);
  const oldCount = useRef<number>(undefined);
  const [roleType, setRoleType] = useState<ParentRole>('mother');
  const [babies, setBabies] = useState(() => [createBaby()]);
  const mayLeave = useChanges(FamilyModel, () => countFamilies() > 0);
  useKeyboardRoom(page);
  useBackGuard(() => mayLeave);

  const change = (id: number, changes: Partial<Baby>) =>
    setBabies((all) => all.map((baby) => (baby.id === id ? { ...baby, ...changes } : baby)));

  const add = () => {
    flushSync(() => setBabies([...babies, createBaby()]));
    page.current?.querySelector('section:last-of-type')?.scrollIntoView({ block: 'nearest' });
  };

  const [create, isCreating] = useSingleRun(async () => {
    busyRoute.current = route;
    try {
      if (await createFamily(roleType, babies, oldCount)) {
        eventBus.emit('EVENT_VOG_FAMILY_CREATED');
        // The album's home leads on from here.
        await route.result;
      } else {
        Toast.show('创建失败');
      }
    } finally {
      if (busyRoute.current === route) busyRoute.current = undefined;
    }
  });

  useEffect(() =>
    FamilyModel.subscribe(() => {
      // The page is still there while it slides away.
      if (!route.isOpen) return;
      // It has been created after all, only the answer got lost: the next try finds it.
      if (FamilyModel.createdCount > (oldCount.current ?? Number.POSITIVE_INFINITY)) {
        void create();
        return;
      }
      // The user has joined one on another phone, and loses nothing that is entered here.
      const isJoined = !mayLeave && countFamilies() > 0;
      if (isJoined && appNavigator.top === route && babies.every(isEmpty)) route.close();
    }),
  );

  const submit = () => {
    const birthedited = String(babies[0]?.birthdayPicked);
    const codes = { spmc: 'button', spmd: 'submit' };
    void createFamilyTrack.click('register_click', { birthedited }, codes);
    const incomplete = babies.find((baby) => Object.keys(validateInputs(baby)).length > 0);
    if (incomplete) {
      flushSync(() => change(incomplete.id, { showsErrors: true }));
      page.current?.querySelector('[role=alert]')?.scrollIntoView({ block: 'center' });
      return;
    }
    void create();
  };

  return (
    <RouteAwareUserTrackWidget delegate={createFamilyDelegate}>
      <div ref={page} className={styles.page}>
        <div className={styles.band}>
          {mayLeave && !isCreating && (
            <button type="button" aria-label="返回" onClick={() => route.close()}>
              <AssetIcon item={familyIcon('back')} />
            </button>
          )}
        </div>
        <main className={styles.content}>
          {/* What is changed while the family is created would not get into it. */}
          <div className={styles.form} inert={isCreating}>
            <h1 className={styles.title}>宝贝怎么称呼你</h1>
            <ParentSelector roleType={roleType} onSelected={setRoleType} />
            <h2 className={styles.title}>宝贝信息</h2>
            {babies.map((baby, index) => (
              <section key={baby.id} className={styles.baby} aria-label={`第${index + 1}个宝贝`}>
                {index > 0 && (
                  <BabyPickerHeader title={`添加第${index + 1}个宝贝`}>
                    <button
                      type="button"
                      className={styles.delete}
                      aria-label={`删除第${index + 1}个宝贝`}
                      onClick={() => setBabies(babies.filter((other) => other !== baby))}
                    >
                      <AssetIcon item={familyIcon('delete')} />
                    </button>
                  </BabyPickerHeader>
                )}
                <BabySelector
                  babyInfo={baby}
                  onBabyInfoChanged={(changes) => change(baby.id, changes)}
                  showsErrors={baby.showsErrors}
                />
              </section>
            ))}
            <AddBabyButton count={babies.length} onTap={add} />
          </div>
          <div className={styles.bar}>
            <LoadingButton
              btnWidth={217}
              btnHeight={60}
              btnRadius={30}
              btnText="开始备份相册"
              btnFontSize={17}
              loading={isCreating}
              progressSize={16}
              onButtonClick={submit}
            />
          </div>
        </main>
      </div>
    </RouteAwareUserTrackWidget>
  );
}
