// Prints what the app loads before its first screen, compressed with gzip.
import { gzipSync } from 'node:zlib';
import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { serveApp } from './serve_app.js';

const app = await serveApp();
const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();

/** @type {Set<string>} */
const files = new Set();
page.on('request', (request) => {
  if (request.frame().parentFrame()) files.add(request.url());
});
await page.goto(app.url);
await page.frameLocator('iframe').locator('main').waitFor();

let total = 0;
for (const file of files) {
  const size = gzipSync(await (await fetch(file)).arrayBuffer()).length;
  total += size;
  console.info(`${format(size)}  ${new URL(file).pathname}`);
}
console.info(`${format(total)}  in all`);

await browser.close();
await app.close();

/** @param {number} bytes */
function format(bytes) {
  return `${(bytes / 1000).toFixed(1).padStart(7)} kB`;
}
