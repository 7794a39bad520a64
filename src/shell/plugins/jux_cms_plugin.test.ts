import { expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { juxCmsPlugin } from './jux_cms_plugin';

test('every reading asks the host, which knows the default; without a code nobody is asked', async () => {
  const asked: unknown[] = [];
  connectTestHost().handle('jux_cms_plugin', (_, args) => {
    asked.push(args);
    return '30';
  });

  expect(await juxCmsPlugin.getParamConfig('', '10')).toBe('10');
  expect(await juxCmsPlugin.getParamConfig('cms_add_scan_timeout')).toBe('30');
  expect(asked).toEqual([{ resCode: 'cms_add_scan_timeout', defaultValue: '' }]);
});
