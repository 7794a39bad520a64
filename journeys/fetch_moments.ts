/// <reference types="vite/client" />
import { callServer } from '../src/shell/network/call_server';

interface Moment {
  readonly id: string;
  readonly status: number;
  readonly thumbnails: readonly object[];
  readonly videos: readonly { play_url: string }[];
}

/** The newest moments that a family sees. */
export async function fetchMoments(familyId: string) {
  const query = { family_id: familyId, method: 'down' };
  const { data } = await callServer('get', '/1/vog/moment', { query });
  return (data as { items: Moment[] }).items;
}
