/** The folder of the file with that path, and its name there. Fails when there is no such folder. */
export async function findPlace(path: string, options?: FileSystemGetDirectoryOptions) {
  const folders = path.split('/').filter(Boolean);
  const name = folders.pop() ?? '';
  let folder = await navigator.storage.getDirectory();
  for (const each of folders) folder = await folder.getDirectoryHandle(each, options);
  return { folder, name };
}
