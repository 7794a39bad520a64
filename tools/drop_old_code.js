import { readdirSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';

const minute = 60_000;
const month = 30 * 24 * 60 * minute;

/**
 * Deletes the code of builds that others replaced more than a month ago.
 * @returns {import('vite').Plugin}
 */
export function dropOldCode() {
  return {
    name: 'drop-old-code',
    writeBundle({ dir = '' }) {
      const folder = join(dir, 'assets');
      const files = readdirSync(folder)
        // What has no hash in its name is copied, on Windows with its old time.
        .filter((name) => /-[\w-]{8}\.\w+$/.test(name))
        .map((name) => join(folder, name))
        .map((path) => ({ path, time: statSync(path).mtimeMs }));
      // A build writes all its files anew. That of a month ago may have been in use until just now.
      const times = files.map(({ time }) => time).filter((time) => time < Date.now() - month);
      const lastBuild = Math.max(...times) - minute;
      for (const { path, time } of files) if (time < lastBuild) rmSync(path);
    },
  };
}
