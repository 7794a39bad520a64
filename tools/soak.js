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
const player = hasDisk
  ? spawn('unshare', ['-rm', 'sh', '-c', `${mount} && exec "$@"`, folder, ...play], {
      stdio: 'inherit',
    })
  : spawn(process.execPath, play.slice(1), { stdio: 'inherit' });
// Ctrl+C ends the player, and then there is still the folder.
process.on('SIGINT', () => {});
process.on('SIGTERM', () => player.kill());
const [code] = await once(player, 'exit');
rmSync(folder, { recursive: true, force: true });
process.exitCode = code ?? 1;
