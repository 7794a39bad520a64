/*
 * Describes the scan settings that can be typed in, each as an object that reads and writes
 * `DetectConfig` directly. An input calls `apply` with its text and then `getValue` to show what
 * holds. No setting keeps a value of its own, and `apply` reports no refusal: the old value simply
 * stays. Most numbers come from `whole`, the others bring their own parsing.
 */
import { toDoubleText, toValueText } from '../../shell/utils/value_text';
import { DetectConfig } from '../detect_config';

/** A setting that the developer types in. */
export interface InputSetting {
  readonly label: string;
  /** What holds now. */
  getValue(): string;
  /** What the input begins with, if that is another text. */
  getText?(): string;
  readonly unit?: string;
  readonly hint?: string;
  /** Takes only the digits 0 to 9. */
  readonly isWhole?: boolean;
  /**
   * Brings up the text keyboard instead of the decimal one.
   */
  readonly isText?: boolean;
  /** Takes over what was typed, unless it makes no sense. */
  apply(text: string): void;
}

interface WholeOptions {
  readonly min?: number;
  readonly unit?: string;
  /** How much of the setting one of the input stands for. */
  readonly scale?: number;
}

/**
 * Builds a setting for a number field of `owner`. With scale 1000 a typed `5` is stored as 5000,
 * and a stored 5400 is shown as `5`.
 */
function whole<Key extends string>(
  label: string,
  owner: Record<Key, number>,
  key: Key,
  { min = 1, unit, scale = 1 }: WholeOptions = {},
): InputSetting {
  return {
    label,
    unit,
    isWhole: true,
    getValue: () => String(Math.round(owner[key] / scale)),
    apply: (text) => {
      const value = Number(text);
      // An empty text counts as 0, so it is refused with the usual minimum of 1 but sets 0 where
      // `min` is 0. Text that is no number gives NaN, which fails the comparison too.
      if (value >= min) Object.assign(owner, { [key]: value * scale });
    },
  };
}

const size: InputSetting = {
  label: '过滤图片尺寸: ',
  getValue: () => `${DetectConfig.minWidth}.${DetectConfig.minHeight}`,
  apply: (text) => {
    // Splits `800.500` into width and height. `900` lacks the height and `900.` gives 0 for it, so
    // both are refused, as is a third part. The two sides change together or not at all.
    const [minWidth = 0, minHeight = 0, ...rest] = text.split('.').map(Number);
    if (minWidth > 0 && minHeight > 0 && rest.length === 0) {
      Object.assign(DetectConfig, { minWidth, minHeight });
    }
  },
};

const word: InputSetting = {
  label: '过滤关键词: ',
  hint: '如: i_am_not_kid',
  isText: true,
  getValue: () => DetectConfig.excludeLike,
  // The input begins empty, so the first letter typed replaces the whole filter. Emptying it again
  // clears the filter.
  getText: () => '',
  apply: (text) => {
    DetectConfig.excludeLike = text;
  },
};

const probability: InputSetting = {
  label: '业务层最低识别率: ',
  getValue: () => String(DetectConfig.minProb),
  apply: (text) => {
    // Text that is no number becomes 0 and is taken over as 0, whereas 1.2 is out of range and
    // changes nothing.
    const value = Number(text) || 0;
    if (value >= 0 && value <= 1) DetectConfig.minProb = value;
  },
};

const modelSize: InputSetting = {
  label: '模型参数: ',
  isWhole: true,
  getValue: () => toValueText(DetectConfig.modelConfig),
  // Just the number can be edited, though `getValue` shows the whole map.
  getText: () => String(DetectConfig.modelConfig.max_size ?? ''),
  apply: (text) => {
    const value = Number(text);
    // Changes the map in place, so its other entries survive.
    if (value > 0) DetectConfig.modelConfig.max_size = value;
  },
};

const ages: InputSetting = {
  label: '指定宝贝年龄: ',
  hint: '如: 1.5/2/3.5',
  getValue: () => `[${DetectConfig.babyAge.map(toDoubleText).join(', ')}]`,
  getText: () => DetectConfig.toBabyAgeString(),
  apply: (text) => {
    // Blank parts must go before the conversion, because `Number('')` is 0 and would pass as an
    // age.
    const parts = text.split('/').filter((part) => part.trim());
    // NaN fails the comparison like a negative age, so `1.5/x/-2//3` leaves 1.5 and 3. An empty
    // text empties the list.
    DetectConfig.babyAge = parts.map(Number).filter((age) => age >= 0);
  },
};

/**
 * Taken once when the module loads. The settings below write into this very object, so putting
 * another one into `DetectConfig` would cut them off from it.
 */
const { videoStrategy } = DetectConfig;

export const inputSettings = {
  size,
  word,
  maxLoadCount: whole('最大扫描数: ', DetectConfig, 'maxLoadCount'),
  maxMonthCount: whole('扫最近几个月: ', DetectConfig, 'maxMonthCount', { min: 0 }),

  probability,
  modelSize,
  fastPassOnTime: whole('传递时长: ', DetectConfig, 'fastPassOnTime', { unit: 'ms' }),
  fastPassOnCount: whole('传递数: ', DetectConfig, 'fastPassOnCount'),
  ages,
  mediaSize: whole('解码最大宽度: ', DetectConfig, 'mediaSize'),
  kpxThreads: whole('kpx线程数: ', DetectConfig, 'kpxThreads'),
  decodeThreads: whole('decode线程数: ', DetectConfig, 'decodeThreads'),
  forwardType: whole('forwardType: ', DetectConfig, 'forwardType', { min: 0 }),

  skip: whole('跳过前面: ', videoStrategy, 'skip', { min: 0, unit: 'ms' }),
  count: whole('最大截帧数: ', videoStrategy, 'count'),
  spacing: whole('截帧间隔: ', videoStrategy, 'spacing', { unit: 'ms' }),
  minDuration: whole('最小时长: ', DetectConfig, 'videoMinDuration', { unit: '秒', scale: 1000 }),
  maxDuration: whole('时长限制: ', DetectConfig, 'videoMaxDuration', { unit: '秒', scale: 1000 }),
};
