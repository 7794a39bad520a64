import { execSync } from 'node:child_process';
import { preview } from 'vite';

/** Builds the app and serves it on a free port, as `npm start` does. */
export async function serveApp() {
  // In a process of its own, or the tests' environment would get into the build.
  execSync('npx vite build --logLevel warn', {
    stdio: 'inherit',
    env: { ...process.env, NODE_ENV: 'production' },
  });
  const server = await preview({ preview: { port: 0 }, logLevel: 'warn' });
  const address = server.httpServer.address();
  const port = typeof address === 'object' ? address?.port : undefined;
  return { url: `http://localhost:${port}/`, close: () => server.close() };
}
