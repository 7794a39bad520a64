/*
 * Shows the detection settings and writes each change straight into shared config objects, so it
 * holds at once and there is nothing to save. React doesn't watch those objects, so the controls
 * call `rebuild` after a write to have the page drawn from the new values. Just the text on the
 * incremental scan and the choice to show all files are React state. Buttons step the incremental
 * scan's day back, check for such a scan, open the last result or start a test scan.
 */
import { type ReactNode, useEffect, useEffectEvent, useReducer, useState } from 'react';
import { FamilyModel } from '../../family/family_model';
import { JuxKpxBabyGender } from '../../platform/host_api/detection_channel';
import { appRouter } from '../../shell/router/router';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { AssetIcon, type IconItem } from '../../ui/icons/asset_icon';
import { TeskIcons } from '../../ui/icons/tesk_icon';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { CupertinoSwitchListTile } from '../../ui/widgets/cupertino_switch_list_tile';
import { TitledPage } from '../../ui/widgets/titled_page';
import { DetectConfig } from '../detect_config';
import { DetectSwitcher } from '../detect_switcher';
import { ScanDetectManager } from '../engine/scan_detect_manager';
import { ScanIncreaseManager } from '../increase/scan_increase_manager';
import {
  decreaseScanInfoDay,
  getScanIncreaseInfo,
  getSupportScanFamilies,
} from '../increase/scan_increase_tools';
import { ScanOpenHelper } from '../scan_open_helper';
import styles from './detect_config_page.module.css';
import { pickFolder } from './folder_picker';
import { type InputSetting, inputSettings as inputs } from './input_settings';
import { SettingInput } from './setting_input';

const timeIcon = { asset: 'assets/time.svg', package: 'scan_detect' };

/** For developers: how the scans look for babies, and ways to try it out. */
export function DetectConfigPage() {
  const route = useRoute();
  const [scanIncreaseInfo, setScanIncreaseInfo] = useState('');
  const [showAllFiles, setShowAllFiles] = useState(false);
  // The count itself is not used. Raising it makes React render again, which is what brings a
  // write to `DetectConfig` onto the screen.
  const [, rebuild] = useReducer((count: number) => count + 1, 0);

  const updateScanIncreaseInfo = async () => setScanIncreaseInfo(await getScanIncreaseInfo());
  // The text is fetched after the day has been changed, since fetching it earlier would show the
  // old day.
  const [goBackADay] = useSingleRun(async () => {
    await decreaseScanInfoDay();
    await updateScanIncreaseInfo();
  });
  const [startScan] = useSingleRun(startTestScan);

  // As an effect event it can use the current `route` without being a dependency, so the effect
  // below may keep its empty list and doesn't ask for the permission again on each render.
  const open = useEffectEvent(() => {
    PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
      // A refusal closes this page. A grant needs no action, because the page is already shown.
      if (!isGranted) route.close();
    });
    // Doesn't wait for the answer on the permission.
    void updateScanIncreaseInfo();
  });
  useEffect(() => open(), []);

  // A function that returns an element, not a component. A component defined in here would be a
  // new type on each render, so React would mount the field anew and typing would lose the focus.
  const input = (setting: InputSetting) => <SettingInput setting={setting} onChange={rebuild} />;
  // `Key` is taken from the argument, so the compiler accepts just the names of boolean fields of
  // `owner`. This way one helper serves `DetectConfig`, its `videoStrategy` and `DetectSwitcher`.
  const toggle = <Key extends string>(title: string, owner: Record<Key, boolean>, key: Key) => (
    <Toggle
      title={title}
      value={owner[key]}
      onChange={(value) => {
        // Changes the shared object itself. A copy would switch the control but leave the scans
        // with the old value.
        Object.assign(owner, { [key]: value });
        rebuild();
      }}
    />
  );

  return (
    <TitledPage title="识别工具箱">
      <section className={styles.section}>
        <div className={styles.row}>
          <p className={styles.info}>{scanIncreaseInfo}</p>
          <ToolButton onClick={goBackADay}>减一天</ToolButton>
        </div>
        <ToolButton icon={TeskIcons.myBaby} onClick={() => void ScanIncreaseManager.check()}>
          增量扫描
        </ToolButton>
      </section>
      <section className={styles.section}>
        <ToolButton icon={timeIcon} onClick={() => appRouter.push('/flarn/lastDetectResultPage')}>
          查看上次结果
        </ToolButton>
        <ToolButton icon={TeskIcons.myBaby} onClick={startScan}>
          开始扫描
        </ToolButton>
      </section>
      <Section title="备份策略">
        {toggle(`${DetectConfig.uploadMode ? '' : '不'}会插mo且备份`, DetectConfig, 'uploadMode')}
      </Section>
      <Section title="csv日志策略">
        <div className={styles.grid}>
          {toggle('写文件', DetectConfig, 'writeEggFile')}
          {toggle('写剪贴板', DetectConfig, 'writeEggClipboard')}
        </div>
      </Section>
      <Section title="扫描策略">
        <Toggle title="显示所有文件" value={showAllFiles} onChange={setShowAllFiles} />
        <div className={styles.row}>
          <p className={styles.path}>{DetectConfig.customDetectPath}</p>
          <ToolButton
            onClick={() =>
              pickFolder(showAllFiles, (path) => {
                // `writeReport` uses this path too: once it is set, the CSV files go into the same
                // folder.
                DetectConfig.customDetectPath = path;
                rebuild();
              })
            }
          >
            指定文件夹
          </ToolButton>
        </div>
        <div className={styles.grid}>
          {input(inputs.size)}
          {input(inputs.word)}
          {input(inputs.maxLoadCount)}
          {input(inputs.maxMonthCount)}
        </div>
      </Section>
      <Section title="识别参数">
        <div className={styles.grid}>
          {input(inputs.probability)}
          {input(inputs.modelSize)}
          <div>
            <small className={styles.note}>前10张平均耗时超过100ms则切换策略</small>
            {toggle('自适应策切', DetectSwitcher, 'enable')}
          </div>
          {toggle('是否传递', DetectConfig, 'enableFastPassOn')}
          {input(inputs.fastPassOnTime)}
          {input(inputs.fastPassOnCount)}
          <div className={styles.genders}>
            <GenderBox title="男宝" gender={JuxKpxBabyGender.Boy} onChange={rebuild} />
            <GenderBox title="女宝" gender={JuxKpxBabyGender.Girl} onChange={rebuild} />
          </div>
          {input(inputs.ages)}
          {input(inputs.mediaSize)}
          {input(inputs.kpxThreads)}
          {input(inputs.decodeThreads)}
          {input(inputs.forwardType)}
        </div>
      </Section>
      <Section title="视频截帧策略">
        <div className={styles.grid}>
          {toggle('精准截帧', DetectConfig.videoStrategy, 'precise')}
          {input(inputs.skip)}
          {input(inputs.count)}
          {input(inputs.spacing)}
          {input(inputs.minDuration)}
          {input(inputs.maxDuration)}
        </div>
      </Section>
    </TitledPage>
  );
}

/**
 * Scans for a family that allows it, above all the one that the user has created, and leaves no trace of
 * that in its album.
 */
async function startTestScan() {
  // `families` holds the candidates, and the created family is merely looked up among them. If it
  // is missing there, or the user has created none, the first candidate is taken. With candidates
  // 2 and 3 and own family 3 the choice is 3, while with own family 9 it is 2.
  const families = await getSupportScanFamilies();
  const created = await FamilyModel.getMyCreatedFamily();
  const family = families.find(({ familyId }) => familyId === created?.familyId) ?? families[0];
  // Reached with an empty list, where `families[0]` is undefined.
  if (!family) {
    Toast.show('没有家庭，无法扫描');
    return;
  }
  // Everything that starts the scan is inside the callback, so test mode stays as it was if the
  // callback isn't run.
  await ScanOpenHelper.interceptScanResultPage(family, () => {
    // Has to come before the start, so that the scan finds test mode on from its first step.
    DetectConfig.testMode = true;
    // Not awaited, because the page with the progress is to open while the scan runs.
    void ScanDetectManager.startScanDetect(family);
    appRouter.pushWithParams('/flarn/scanDetectPage', { exitType: 'manual' });
  });
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={styles.section}>
      <h2 className={styles.title}>{title}</h2>
      {children}
    </section>
  );
}

interface ToolButtonProps {
  icon?: IconItem;
  onClick: () => void;
  children: ReactNode;
}

/**
 * The icon is optional, and without one the button holds just its children.
 */
function ToolButton({ icon, onClick, children }: ToolButtonProps) {
  return (
    <button type="button" className={styles.button} onClick={onClick}>
      {icon && <AssetIcon item={icon} width={20} height={20} />}
      {children}
    </button>
  );
}

interface ToggleProps {
  title: string;
  value: boolean;
  onChange: (value: boolean) => void;
}

/**
 * Keeps no state of its own. It shows `value` as given, so a caller has to render again with the
 * new value for the switch to move.
 */
function Toggle({ title, value, onChange }: ToggleProps) {
  return (
    <div className={styles.toggle}>
      <CupertinoSwitchListTile
        title={title}
        value={value}
        activeColor="var(--primary)"
        onChanged={onChange}
      />
    </div>
  );
}

interface GenderBoxProps {
  title: string;
  gender: JuxKpxBabyGender;
  onChange: () => void;
}

function GenderBox({ title, gender, onChange }: GenderBoxProps) {
  // The list is changed in place, so whoever else holds this array sees the change as well.
  const { babyGender } = DetectConfig;
  // Taking out relies on the gender being in the list, as `indexOf` would otherwise give -1 and
  // `splice` would drop the last entry. That holds because a box is ticked exactly when the list
  // includes its gender.
  const change = (isWanted: boolean) => {
    // New entries go to the end, so the order is that of the ticks.
    if (isWanted) babyGender.push(gender);
    else babyGender.splice(babyGender.indexOf(gender), 1);
    // The tick is derived from the list during rendering, so without this call the box would fall
    // back to its old state.
    onChange();
  };
  return (
    <label>
      <input
        type="checkbox"
        checked={babyGender.includes(gender)}
        onChange={({ target }) => change(target.checked)}
      />
      {title}
    </label>
  );
}
