/** What a photo or video of a list is called for those who can't see it, on its tile and in the viewer. */
export const getMediaLabel = (index: number, isVideo = false) =>
  `${isVideo ? '视频' : '照片'}${index + 1}`;
