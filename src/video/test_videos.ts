/*
 * Gives the video tests a short clip, and a way to see which players are still in use.
 */
import { onTestFinished, vi } from 'vitest';
import type { VideoSource } from './video_source';

/** Ten seconds without sound. */
export const clip: VideoSource = {
  url: 'assets/welcome.mp4',
  package: 'user',
  dataSourceType: 'asset',
};

/** The players that the running test has made and not released. */
export function followPlayers() {
  const players: HTMLVideoElement[] = [];
  const { createElement } = Document.prototype;
  // The method comes from the prototype, as calling `document.createElement` in here would lead
  // back into the mock.
  vi.spyOn(document, 'createElement').mockImplementation((name: string, options?: object) => {
    const element = createElement.call(document, name, options);
    if (element instanceof HTMLVideoElement) players.push(element);
    return element;
  });
  // A player counts as released once its `src` is gone.
  const getPlayers = () => players.filter((player) => player.hasAttribute('src'));
  onTestFinished(() => {
    for (const player of getPlayers()) player.removeAttribute('src');
  });
  return getPlayers;
}
