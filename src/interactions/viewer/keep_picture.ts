import { turnTime } from './turn_time';

/** Shows the last picture of a video that ends, while its page glides out of sight. */
export function keepPicture(canvas: HTMLCanvasElement, video: HTMLVideoElement) {
  const { videoWidth, videoHeight } = video;
  const scale = Math.min(1, (innerHeight * devicePixelRatio) / videoHeight);
  canvas.width = videoWidth * scale;
  canvas.height = videoHeight * scale;
  canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height);
  setTimeout(() => {
    canvas.width = 0;
  }, turnTime);
}
