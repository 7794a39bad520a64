import { ULog } from '../../shell/plugins/ulog';
import { DateUtil } from '../../shell/utils/date_util';

/** What the daily scan has done since its last check, for developers. */
export const increaseLog = {
  text: '',

  add(line: string) {
    increaseLog.text += `${line}\n`;
    ULog.d('ScanIncreaseHandler', line);
  },
};

/** "2021-03-04 05:06:07.089" */
export const toTimeText = (time: number) => DateUtil.toLocalText(new Date(time));
