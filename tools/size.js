// Prints what the app loads before its first screen.
import { chromium } from 'playwright';
import { findBrowser } from './browser.js';
import { checkFigure } from './check_figure.js';
import { sizeLimit, weighFirstScreen } from './first_screen.js';
import { serveApp } from './serve_app.js';

const app = await serveApp();
const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();
await page.goto(app.url);
const { files, total } = await weighFirstScreen(page.frameLocator('iframe'));
for (const { path, size } of files) console.info(`${size.toFixed(1).padStart(9)}  ${path}`);
checkFigure(total, sizeLimit, 'kB in all');

await browser.close();
await app.close();
