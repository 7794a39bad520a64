/** The phone's files. They lie in the browser's private file system, under the same paths. */
export const files = {
  /** Fails when there is no such file. */
  async open(path: string) {
    const folders = path.split('/').filter(Boolean);
    const name = folders.pop() ?? '';
    let folder = await navigator.storage.getDirectory();
    for (const each of folders) folder = await folder.getDirectoryHandle(each);
    return (await folder.getFileHandle(name)).getFile();
  },
};
