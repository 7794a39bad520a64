import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/**
 * The path of the machine's Chromium or Chrome; CHROMIUM names another one. Undefined where there
 * is none: Playwright then takes the browser that it has downloaded itself.
 */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  return ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find((path) => existsSync(path));
}

/** Installs the browser that the tests run in, and a Chinese font for its pages. */
export function installBrowser() {
  if (spawnSync('apt-get', ['--version']).status !== 0) {
    if (!findBrowser()) {
      execFileSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit', shell: true });
    }
    return;
  }
  const missing = [];
  if (!findBrowser()) missing.push('chromium');
  if (!spawnSync('fc-list', [':lang=zh']).stdout?.length) missing.push('fonts-noto-cjk');
  if (missing.length === 0) return;
  aptGet('update', '-qq');
  aptGet('install', '-y', '-qq', ...missing);
}

/** @param {string[]} args */
function aptGet(...args) {
  const command = process.getuid?.() === 0 ? ['apt-get', ...args] : ['sudo', 'apt-get', ...args];
  execFileSync(/** @type {string} */ (command[0]), command.slice(1), { stdio: 'inherit' });
}
