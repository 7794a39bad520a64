// Runs all benches, or the one that is named: `npm run bench start`.
import { benchBackup } from './bench_backup.js';
import { benchGallery } from './bench_gallery.js';
import { benchScan } from './bench_scan.js';
import { benchScrolling } from './bench_scrolling.js';
import { benchServer } from './bench_server.js';
import { benchStart } from './bench_start.js';
import { benchTimeline } from './bench_timeline.js';
import { benchViewer } from './bench_viewer.js';

const benches = {
  start: benchStart,
  scrolling: benchScrolling,
  timeline: benchTimeline,
  viewer: benchViewer,
  gallery: benchGallery,
  scan: benchScan,
  backup: benchBackup,
  server: benchServer,
};

const [, , wanted] = process.argv;
const chosen = Object.entries(benches).filter(([name]) => !wanted || name === wanted);
if (chosen.length === 0) {
  throw new Error(`No bench is named "${wanted}", only ${Object.keys(benches).join(' and ')}`);
}
for (const [, bench] of chosen) await bench();
