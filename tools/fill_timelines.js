const words = '今天第一次自己走了三步，从沙发走到奶奶怀里。大家都在鼓掌，宝贝也跟着拍手。';
const hour = 3_600_000;

/**
 * Has a phone get so many moments of each family at once, with texts of all lengths and up to nine
 * photos. The newest are the server's own, and can be liked. Every second one can begin with a video.
 * @param {import('playwright').Page} page
 * @param {number} count
 * @param {{ hasVideos?: boolean }} [options]
 */
export async function fillTimelines(page, count, { hasVideos = false } = {}) {
  await page.route('**/api/1/vog/moment?*', async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    const { searchParams, origin } = new URL(route.request().url());
    const isNewest = searchParams.get('method') === 'down';
    const own = answer.data.items;
    const folder = `${origin}/packages/user/assets`;
    answer.data.items = Array.from({ length: isNewest ? count : 0 }, (_, place) => {
      const publishTime = own[0].publish_time - place * hour;
      const isVideo = (/** @type {number} */ index) => hasVideos && place % 2 === 1 && index === 0;
      const indexes = Array.from({ length: Math.max(place % 10, Number(isVideo(0))) }, (_, i) => i);
      return {
        ...own[0],
        id: own[place]?.id ?? `older ${place}`,
        publish_time: publishTime,
        rank: String(BigInt(publishTime) << 20n),
        content: words.slice(0, (place * 7) % words.length),
        thumbnails: indexes.map((index) => ({
          index,
          src_file_type: isVideo(index) ? 3 : 1,
          url: `${folder}/welcome.svg`,
        })),
        videos: indexes.filter(isVideo).map((index) => ({
          index,
          play_url: `${folder}/welcome.mp4`,
          length: 5000,
        })),
      };
    });
    await route.fulfill({ response, json: answer });
  });
}
