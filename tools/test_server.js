import { setTimeout as sleep } from 'node:timers/promises';

/**
 * Answers requests under /test in the tests' browser as their query asks: "status", "type",
 * "cache" and "body", "head" and "pause" in milliseconds to wait before the head and in the body.
 * Without a body it tells what it was sent.
 * @returns {import('vite').Plugin}
 */
export function testServer() {
  return {
    name: 'test-server',
    configureServer({ middlewares }) {
      middlewares.use('/test', async (request, response) => {
        const { searchParams } = new URL(request.url ?? '', 'http://localhost');
        let sent = '';
        for await (const piece of request) sent += piece;
        const { method, headers } = request;
        const told = JSON.stringify({ method, headers, query: [...searchParams], body: sent });
        const body = searchParams.get('body') ?? told;

        await sleep(Number(searchParams.get('head')), undefined, { ref: false });
        response.writeHead(Number(searchParams.get('status') ?? 200), {
          'Content-Type': searchParams.get('type') ?? 'application/json',
          'Cache-Control': searchParams.get('cache') ?? 'no-store',
        });
        response.write(body.slice(0, 1));
        await sleep(Number(searchParams.get('pause')));
        response.end(body.slice(1));
      });
    },
  };
}
