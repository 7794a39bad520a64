// Prints how fast the app starts, and what its monitor costs.
import { benchScrolling } from './bench_scrolling.js';
import { benchStart } from './bench_start.js';

await benchStart();
await benchScrolling();
