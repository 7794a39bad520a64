import { ChildProcess } from 'node:child_process';
import { expect, test, vi } from 'vitest';
import { Program } from './program';

test('a process is made ready once, and whoever asks meanwhile waits for that', async () => {
  const spawn = vi.spyOn(ChildProcess.prototype as { spawn?: () => number }, 'spawn');
  const program = new Program('picture_program.js', 60_000);
  program.prepare();
  program.prepare();
  await expect(program.ask({ path: 'nowhere' }, 3000)).rejects.toThrow('nothing of it');
  expect(spawn).toHaveBeenCalledOnce();
});
