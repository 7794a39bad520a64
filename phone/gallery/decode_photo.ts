const jpegEnd = new Uint8Array([0xff, 0xd9]);

/** Also of a JPEG that has been cut off. With an end behind it, the rest is grey. */
export const decodePhoto = (file: Blob) =>
  createImageBitmap(file).catch(() => createImageBitmap(new Blob([file, jpegEnd])));
