import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** Writes a file. Whatever happens meanwhile, it is whole: the old or the new. */
export function replaceFile(path: string, content: string | Buffer) {
  const next = `${path}.next`;
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(next, content, { flush: true });
  renameSync(next, path);
}
