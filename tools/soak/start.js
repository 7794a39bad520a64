/*
 * Plays the TypeScript soak through Vite; any third argument, even `false`, turns `disk` on.
 */
import { runnerImport } from 'vite';

const [, , folder = '', seed, disk] = process.argv;
/** @type {{ module: typeof import('./play') }} */
const { module } = await runnerImport('tools/soak/play.ts');
await module.play(folder, Number(seed), Boolean(disk));
