// Phones work with an album whose servers are killed and whose disk is full for a while, and nothing
// may get lost. `npm run soak 7` plays it once more from the seed 7, as far as kills allow.
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

const [, , seed = String(Math.trunc(Math.random() * 1e6))] = process.argv;
const folder = mkdtempSync(join(tmpdir(), 'album-soak-'));

// A small disk that only the soak's processes see, and that goes with the last of them.
const mount = 'mount -t tmpfs -o size=1g soak "$0"';
const hasDisk = spawnSync('unshare', ['-rm', 'sh', '-c', mount, folder]).status === 0;
const play = [process.execPath, 'tools/soak/start.js', folder, seed, hasDisk ? 'small disk' : ''];
const wrap = ['unshare', '-rm', 'sh', '-c', `${mount} && exec "$@"`, folder];
const [command = '', ...args] = hasDisk ? [...wrap, ...play] : play;
const player = spawn(command, args, { stdio: 'inherit', timeout: 240_000 });
// Ctrl+C ends the player, and then there is still the folder.
process.on('SIGINT', () => {});
process.on('SIGTERM', () => player.kill());
const [code] = await once(player, 'exit');
// Its servers may need a moment more.
rmSync(folder, { recursive: true, maxRetries: 5 });
process.exitCode = code ?? 1;
