import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';

/**
 * Tells `public/keep_app.js` which files the app needs to start and to look around.
 * @returns {import('vite').Plugin}
 */
export function listApp() {
  return {
    name: 'list-app',
    writeBundle({ dir = '' }, bundle) {
      const names = new Set(['app.html']);
      // The set grows by what each file names.
      for (const name of names) {
        const text = readFileSync(join(dir, name), 'utf8');
        for (const other in bundle) if (text.includes(basename(other))) names.add(other);
      }
      for (const name of readdirSync('public', { recursive: true, encoding: 'utf8' })) {
        if (name.endsWith('.svg')) names.add(name.replaceAll('\\', '/'));
      }

      const hash = (/** @type {string | Buffer} */ data) =>
        `sha256-${createHash('sha256').update(data).digest('base64')}`;
      const files = Array.from(names, (name) => [`/${name}`, hash(readFileSync(join(dir, name)))]);
      const list = JSON.stringify(Object.fromEntries(files));
      const worker = readFileSync('public/keep_app.js');
      const start = `const version = '${hash(list)}';\nconst files = ${list};\n`;
      writeFileSync(join(dir, 'keep_app.js'), start + worker);
    },
  };
}
