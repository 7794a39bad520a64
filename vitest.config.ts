import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import { getTestBrowser, waitLimit } from './tools/browser.js';
import { testServer } from './tools/test_server.js';

/**
 * Limits only end what hangs. What is right is seen at once all the same, and a slow machine may take
 * its time.
 */
const limits = {
  testTimeout: 600_000,
  hookTimeout: 600_000,
  expect: { poll: { timeout: waitLimit } },
};

/** The storm takes long, but its file is small: Vitest would leave it for last, alone. */
class StormFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const isStorm = ({ moduleId }: TestSpecification) => moduleId.endsWith('/storm.test.ts');
    const sorted = await super.sort(files);
    return sorted.sort((one, other) => Number(isStorm(other)) - Number(isStorm(one)));
  }
}

export default defineConfig({
  test: {
    sequence: { sequencer: StormFirst },
    silent: 'passed-only',
    projects: [
      {
        plugins: [react(), testServer()],
        // Found only while tests run, they would reload the page under them.
        optimizeDeps: {
          include: [
            'react',
            'react/jsx-dev-runtime',
            'react-dom',
            'react-dom/client',
            'vitest-browser-react',
            'exifreader',
            'mediabunny',
            'pinyin-pro',
            '@noble/hashes/legacy.js',
            '@noble/hashes/sha2.js',
            '@noble/hashes/utils.js',
          ],
          // It finds its own files beside it.
          exclude: ['@sqlite.org/sqlite-wasm'],
        },
        test: {
          name: 'app',
          restoreMocks: true,
          include: ['{src,phone}/**/*.test.{ts,tsx}'],
          setupFiles: 'src/test_setup.ts',
          ...limits,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: getTestBrowser(),
              contextOptions: {
                locale: 'zh-CN',
                timezoneId: 'Asia/Shanghai',
                permissions: ['clipboard-read', 'clipboard-write'],
              },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 375, height: 812 } }],
          },
        },
      },
      {
        test: {
          name: 'server',
          restoreMocks: true,
          include: ['server/**/*.test.ts'],
          ...limits,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['journeys/**/*.test.ts'],
          globalSetup: 'journeys/serve.ts',
          // After the other tests: together they would slow each other down.
          sequence: { groupOrder: 1 },
          // Each keeps a browser busy, and often a server.
          maxWorkers: '60%',
          ...limits,
        },
      },
    ],
  },
});
