import type { FastifyInstance } from 'fastify';
import type { Album } from './album';
import { escapeHtml, publicPage, sendPage } from './html_page';
import { style } from './invitation_page';

/** Tells how to reach whoever runs the album. The app opens it in the phone's web view. */
export function addContactPage(app: FastifyInstance, { settings }: Album) {
  const body = `<h1>联系禾苗册</h1><p>${escapeHtml(settings.VITE_CONTACT_TEXT)}</p>`;
  app.get('/apps/LZgt2y4l/routes/6jlj_16w', publicPage, (_request, reply) =>
    sendPage(reply, { style, body }),
  );
}
