import { useState } from 'react';
import { TeskIcon, TeskIcons } from '../ui/icons/tesk_icon';
import { AnimationBottom } from '../ui/widgets/animation_bottom';
import { CupertinoSwitchListTile } from '../ui/widgets/cupertino_switch_list_tile';
import { CustomTabIndicator } from '../ui/widgets/custom_tab_indicator';
import { DelayWidget } from '../ui/widgets/delay_widget';
import { ExpandableText } from '../ui/widgets/expandable_text';
import { NavHeader } from '../ui/widgets/nav_header';
import { Actions, Sample, Samples } from './sample';
import styles from './widget_samples.module.css';

const diary =
  '今天宝贝第一次自己走了三步，从沙发走到奶奶怀里。大家都在鼓掌，宝贝也跟着拍手，然后一屁股坐在地上，笑得停不下来。爷爷说，爸爸小时候也是这个月份学会走路的。晚上我们把这一刻写下来，等宝贝长大了一起看。';

export function WidgetSamples() {
  const [isOn, setOn] = useState(true);
  const [run, setRun] = useState(0);
  return (
    <Samples title="小组件">
      <Sample name="NavHeader">
        <NavHeader
          height={56}
          title="宝贝的名字可以很长很长很长很长"
          left={
            <span className={styles.back}>
              <TeskIcon item={TeskIcons.arrowback} />
            </span>
          }
          right={<span className={styles.back} />}
        />
      </Sample>
      <Sample name="ExpandableText">
        <div className={styles.padded}>
          <ExpandableText
            text={diary}
            maxLines={3}
            className={styles.diary}
            toggleClassName={styles.toggle}
          />
        </div>
      </Sample>
      <Sample name="CupertinoSwitchListTile">
        <CupertinoSwitchListTile
          value={isOn}
          onChanged={setOn}
          activeColor="var(--primary)"
          title="仅在无线网络下备份"
        />
        <CupertinoSwitchListTile value={false} activeColor="var(--primary)" title="不可更改" />
      </Sample>
      <Sample name="CustomTabIndicator" height={64}>
        <div className={styles.tab}>
          果果
          <CustomTabIndicator color="var(--blue)" width={4} top={44} />
        </div>
      </Sample>
      <Sample name="DelayWidget, AnimationBottom" height={64}>
        <div key={run} className={styles.padded}>
          <AnimationBottom offsetY={60} duration={300}>
            从下面滑上来
          </AnimationBottom>
          <DelayWidget delay={1000}>一秒后才出现</DelayWidget>
        </div>
      </Sample>
      <Actions actions={{ 再来一次: () => setRun(run + 1) }} />
    </Samples>
  );
}
