/*
 * Types texts into the settings and compares what they show afterwards. The rows share one
 * `DetectConfig` and build on each other: a refused text is expected to leave the value of the row
 * before, as `900` leaves `800.500`.
 */
import { expect, test } from 'vitest';
import { DetectConfig } from '../detect_config';
import { inputSettings } from './input_settings';

test.each<[keyof typeof inputSettings, string, value: string]>([
  ['size', '800.500', '800.500'],
  ['size', '900', '800.500'],
  ['size', '900.700.1', '800.500'],
  ['size', '0.700', '800.500'],
  ['size', '900.', '800.500'],
  ['maxLoadCount', '20', '20'],
  ['maxLoadCount', '', '20'],
  ['maxMonthCount', '3', '3'],
  ['maxMonthCount', '', '0'],
  ['probability', '0.5', '0.5'],
  ['probability', '1.2', '0.5'],
  ['probability', 'x', '0'],
  ['modelSize', '400', '{max_size: 400}'],
  ['modelSize', '0', '{max_size: 400}'],
  ['ages', '1.5/x/-2//3', '[1.5, 3.0]'],
  ['ages', '', '[]'],
  ['minDuration', '5', '5'],
  ['word', 'i_am_not_kid', 'i_am_not_kid'],
  ['word', '', ''],
])('"%s" with "%s" typed into it is "%s"', (name, text, value) => {
  inputSettings[name].apply(text);
  expect(inputSettings[name].getValue()).toBe(value);
  // Shown in seconds but kept in milliseconds, which the text alone wouldn't prove.
  if (name === 'minDuration') expect(DetectConfig.videoMinDuration).toBe(5000);
});
