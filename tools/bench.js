// Runs all benches, or the one that is named: `npm run bench start`.
import { benchAlbum } from './bench_album.js';
import { benchBackup } from './bench_backup.js';
import { benchContacts } from './bench_contacts.js';
import { benchEditing } from './bench_editing.js';
import { benchGallery } from './bench_gallery.js';
import { benchPages } from './bench_pages.js';
import { benchPicker } from './bench_picker.js';
import { benchScan } from './bench_scan.js';
import { benchScrolling } from './bench_scrolling.js';
import { benchServer } from './bench_server.js';
import { benchStart } from './bench_start.js';
import { benchTimeline } from './bench_timeline.js';
import { benchViewer } from './bench_viewer.js';

/**
 * The keys are the names that the command line takes, and their order is the order of a full run.
 */
const benches = {
  start: benchStart,
  scrolling: benchScrolling,
  album: benchAlbum,
  timeline: benchTimeline,
  viewer: benchViewer,
  gallery: benchGallery,
  picker: benchPicker,
  contacts: benchContacts,
  pages: benchPages,
  editing: benchEditing,
  scan: benchScan,
  backup: benchBackup,
  server: benchServer,
};

/**
 * The first two entries are Node's own path and the script's.
 */
const [, , wanted] = process.argv;
/**
 * The name has to match exactly: "start" runs benchStart alone, and no name keeps them all.
 */
const chosen = Object.entries(benches).filter(([name]) => !wanted || name === wanted);
// Otherwise a mistyped name would measure nothing and still end like a success.
if (chosen.length === 0) {
  throw new Error(`No bench is named "${wanted}", only ${Object.keys(benches).join(' and ')}`);
}
// One at a time, so that they don't slow each other down. One that throws ends the run.
for (const [, bench] of chosen) await bench();
