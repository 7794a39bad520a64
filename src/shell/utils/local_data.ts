import { encodeJson } from '../../platform/encode_json';
import { files } from '../../platform/files';
import { folders } from '../../platform/folders';
import { isMap } from '../../toolkit/record';

// Small files in which parts of the app keep what they knew last.

const getPath = (name: string) => `${folders.documents}/vog/${name}.json`;

/** Gives an object without entries where there is no file. One that holds anything else fails. */
export async function readLocalData(name: string): Promise<Record<string, unknown>> {
  const json: unknown = JSON.parse((await files.readText(getPath(name))) ?? '{}');
  if (!isMap(json)) throw new TypeError(`"${name}" holds no JSON object`);
  return json;
}

export function saveToLocalData(name: string, json: object) {
  return files.write(getPath(name), encodeJson(json));
}

export function cleanLocalData(name: string) {
  return files.delete(getPath(name));
}
