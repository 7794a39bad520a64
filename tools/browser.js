import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** How long tests wait for what a page shows or does, in milliseconds. It only ends what hangs. */
export const waitLimit = 120_000;

/** Debian's names of Chromium, the one without a window first: tests cost it a third less. */
const packages = ['chromium-headless-shell', 'chromium'];

/**
 * The path of the machine's Chromium or Chrome; CHROMIUM names another one. Undefined where there
 * is none: Playwright then takes the browser that it has downloaded itself.
 */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  return [...packages, 'chromium-browser', 'google-chrome', 'google-chrome-stable']
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find((path) => existsSync(path));
}

/**
 * How tests start the browser. SQLite's code is compiled once, quickly: compiling it again for speed
 * pays only on pages that live longer.
 */
export const getTestBrowser = () => ({
  executablePath: findBrowser(),
  args: ['--js-flags=--liftoff-only'],
});

/** Installs the browser that the tests run in, and a Chinese font for its pages. */
export function installBrowser() {
  if (spawnSync('apt-get', ['--version']).status !== 0) {
    if (!findBrowser()) {
      execFileSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit', shell: true });
    }
    return;
  }
  const hasBrowser = Boolean(findBrowser());
  const hasFont = Boolean(spawnSync('fc-list', [':lang=zh']).stdout?.length);
  if (hasBrowser && hasFont) return;
  aptGet('update', '-qq');
  // Without fontconfig nothing tells the next run that the font is there.
  const missing = hasFont ? [] : ['fontconfig', 'fonts-noto-cjk'];
  if (!hasBrowser) {
    const known = packages.find((name) => spawnSync('apt-cache', ['show', name]).status === 0);
    missing.push(known ?? 'chromium');
  }
  // Chromium recommends half a desktop.
  aptGet('install', '-y', '-qq', '--no-install-recommends', ...missing);
}

/** @param {string[]} args */
function aptGet(...args) {
  const command = process.getuid?.() === 0 ? ['apt-get', ...args] : ['sudo', 'apt-get', ...args];
  execFileSync(/** @type {string} */ (command[0]), command.slice(1), { stdio: 'inherit' });
}
