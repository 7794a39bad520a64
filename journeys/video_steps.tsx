/// <reference types="vite/client" />
import { useEffect, useState } from 'react';
import { MomentVideo } from '../src/interactions/media_grid/moment_video';
import { ChangeNotifier } from '../src/platform/change_notifier';
import { files } from '../src/platform/files';
import { appNavigator } from '../src/toolkit/navigator/app_navigator';
import type { Route } from '../src/toolkit/navigator/route';
import { VideoManager } from '../src/video/video_manager';
import type { VideoSource } from '../src/video/video_source';
import { VideoShellWidget } from '../src/video/views/video_shell_widget';
import { fetchMoments } from './fetch_moments';

// Videos on a page of their own, on the app's own page.

let videoManager: VideoManager | undefined;
let page: Route | undefined;

/** Plays a video in place of the one before. */
export function play(source: VideoSource) {
  videoManager?.destroy();
  page?.close();
  const manager = new VideoManager(source);
  videoManager = manager;
  page = appNavigator.push({ view: () => <VideoShellWidget videoManager={manager} /> });
  manager.startPlay();
}

export const getValue = () => videoManager?.controller.value;

export const seekTo = (moment: number) => videoManager?.controller.seekTo(moment);

/** The address of the newest video that the family sees. */
export async function findStoredVideo(familyId: string) {
  const [moment] = await fetchMoments(familyId);
  return moment?.videos[0]?.play_url ?? '';
}

/** Gives the path of a copy whose pictures no browser can decode. Its sound is as it was. */
export async function breakPictures(path: string) {
  const bytes = new Uint8Array(await (await files.open(path)).arrayBuffer());
  const text = new TextDecoder('latin1').decode(bytes);
  for (const { index } of text.matchAll(/avc1|avcC/g)) {
    bytes.set(new TextEncoder().encode('hvc'), index);
  }
  const copy = `${path}.broken.mp4`;
  await files.write(copy, bytes);
  return copy;
}

function InlineVideos({ url, turns }: { url: string; turns: ChangeNotifier<number> }) {
  const [turn, setTurn] = useState(0);
  useEffect(() => turns.subscribe(setTurn), [turns]);
  return turn > 0 && <MomentVideo key={turn} url={url} onPlayNext={() => {}} />;
}

/** Shows as many inline videos, one after the other. Gives the players that are left then. */
export async function playInlineVideos(count: number) {
  const players: HTMLVideoElement[] = [];
  const createElement = document.createElement.bind(document);
  document.createElement = (name: string, options?: object) => {
    const element = createElement(name, options);
    if (element instanceof HTMLVideoElement) players.push(element);
    return element;
  };
  const isPlaying = (player?: HTMLVideoElement) =>
    Boolean(player && !player.paused && player.currentTime > 0);

  const url = new URL('/packages/user/assets/welcome.mp4', location.href).href;
  const turns = new ChangeNotifier<number>();
  appNavigator.push({ view: () => <InlineVideos url={url} turns={turns} /> });
  for (let turn = 1; turn <= count; turn++) {
    // Every other one goes while it loads, each a little later than the one before. The rest go as
    // soon as they can play.
    const made = players.length;
    turns.notify(turn);
    if (turn % 2 === 1) await wait(turn / 8);
    else while (players.length === made || !players.at(-1)?.readyState) await wait(1);
  }
  while (!isPlaying(players.at(-1))) await wait(5);
  // Those before it may still be on their way out.
  await wait(100);
  return players
    .filter((player) => player.hasAttribute('src'))
    .map((player) => ({ isPlaying: isPlaying(player) }));
}

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
