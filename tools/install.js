// Installs what is missing: the packages, and with the argument "browser" also what the tests need.
import { execSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';
import { installBrowser } from './browser.js';

const stamp = 'node_modules/.installed-lock.json';
const wanted = readFileSync('package-lock.json', 'utf8');

if (read(stamp) !== wanted) {
  // Of its words only those about what has gone wrong mean something to a newcomer.
  execSync('npm ci --loglevel error', { stdio: ['inherit', 'ignore', 'inherit'] });
  writeFileSync(stamp, wanted);
}
if (process.argv.includes('browser')) installBrowser();

/** @param {string} path */
function read(path) {
  try {
    return readFileSync(path, 'utf8');
  } catch {
    return undefined;
  }
}
