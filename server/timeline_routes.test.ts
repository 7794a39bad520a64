import { expect, test } from 'vitest';
import { openMoments } from './test_moments';

test('a timeline is read to its end, each moment once, while it changes', async () => {
  const { mama, family, create, at } = await openMoments();
  const load = async (query: Record<string, string>) =>
    (await mama.call('GET moment', { ...family, ...query })).data;
  expect(await load({ method: 'down' })).toMatchObject({ items: [], clean_cache: true });
  expect((await mama.call('GET moment/check', family)).data).toEqual({ recently_create_time: 0 });

  // Some have the same time, some lie before 1970.
  const times = Array.from({ length: 50 }, (_, i) => Math.trunc(((i * 7) % 50) / 3) * 1e11 - 3e11);
  const sent = times.map((moment_time, i) => ({
    moment_time,
    client_id: `a/${i}`,
    content: { text: `${i}`, files: [] },
  }));
  const { data: cards } = await mama.call('POST /2/vog/moment/precreate/multi', family, sent);
  expect(cards.map(({ content }: { content: string }) => content)).toEqual(
    sent.map(({ content }) => content.text),
  );
  const byRank = cards.toSorted((a: { rank: string }, b: { rank: string }) =>
    BigInt(a.rank) < BigInt(b.rank) ? 1 : -1,
  );
  expect(byRank.map((card: { publish_time: number }) => card.publish_time)).toEqual(
    times.toSorted((a, b) => b - a),
  );

  const newest = await load({ method: 'down' });
  expect(newest).toEqual({
    items: byRank.slice(0, 20),
    remove_ids: [],
    clean_cache: false,
    reco_id: expect.any(String),
    reco_time: expect.any(Number),
  });
  expect(await load({ method: 'up' })).toMatchObject({ items: newest.items });
  // Where the phone's list ends may be gone, and there may be a new moment at the top.
  await mama.call('DELETE moment', at(byRank[19]));
  await mama.call('DELETE moment', at(byRank[20]));
  await create(mama, 'b/1', [], { moment_time: 5e12 });
  const second = await load({ method: 'up', rank: byRank[19].rank });
  expect(second).toEqual({
    items: byRank.slice(21, 41),
    reco_id: expect.not.stringContaining(newest.reco_id),
    reco_time: expect.any(Number),
  });
  const rest = await load({ method: 'up', rank: byRank[40].rank });
  expect(rest.items).toEqual(byRank.slice(41));
  expect(await load({ method: 'up', rank: byRank[49].rank })).toMatchObject({ items: [] });
  const removed = [byRank[20].id, byRank[19].id];
  expect(await load({ method: 'down' })).toMatchObject({ remove_ids: removed });
  const wrong: Record<string, string>[] = [
    {},
    { method: 'left' },
    { method: 'up', rank: '1 OR 1' },
  ];
  for (const query of wrong) {
    expect(await mama.call('GET moment', { ...family, ...query })).toMatchObject({ code: 400 });
  }
});
