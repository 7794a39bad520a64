import type { FastifyReply } from 'fastify';

declare module 'fastify' {
  interface FastifyContextConfig {
    isPublic?: boolean;
  }
}

/** For a page that links on other sites may open. Some chats ask for its head before they show the link. */
export const publicPage = { config: { isPublic: true }, exposeHeadRoute: true };

interface Page {
  /** A style sheet. */
  readonly style: string;
  readonly body: string;
}

/** Answers with a page for people without the app. It runs no scripts and loads nothing foreign. */
export function sendPage(reply: FastifyReply, { style, body }: Page) {
  return reply
    .type('text/html; charset=utf-8')
    .headers({
      'Cache-Control': 'no-store',
      'Content-Security-Policy':
        "default-src 'none'; img-src 'self'; media-src 'self'; style-src 'unsafe-inline'",
    })
    .send(`<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>禾苗册</title>
    <link rel="icon" href="/icon.svg" />
    <style>${style}</style>
  </head>
  <body>${body}</body>
</html>`);
}

export function escapeHtml(text: string) {
  return text.replace(/[&<>"']/g, (char) => `&#${char.charCodeAt(0)};`);
}
