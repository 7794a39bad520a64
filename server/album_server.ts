import { type FastifyInstance, fastify } from 'fastify';
import { Accounts } from './accounts';
import type { Album, Settings } from './album';
import { addAvatarRoutes } from './avatar_routes';
import { checkSignature } from './caller';
import { Commands } from './commands';
import { addContactPage } from './contact_page';
import { addArticleRoutes } from './content/article_routes';
import { addCommentRoutes } from './content/comments_routes';
import { Database } from './database';
import { addDeveloperProxy } from './developer_proxy';
import { Families } from './families';
import { addFamilyRoutes } from './family_routes';
import { addFileRoutes } from './file_routes';
import { Files } from './files';
import { addInteractionRoutes } from './interaction_routes';
import { Interactions } from './interactions';
import { addInvitationPage } from './invitation_page';
import { addInvitationRoutes } from './invitation_routes';
import { leaveRoom } from './leave_room';
import { limitBodies } from './limit_bodies';
import { addLoginNotifyRoutes } from './login_notify_routes';
import { addMediaGateway } from './media_gateway';
import { addMomentRoutes } from './moment_routes';
import { Moments } from './moments';
import { addNoticeRoutes } from './notice_routes';
import { Notices } from './notices';
import { addPhoneRoutes } from './phone_routes';
import { Phones } from './phones';
import { Refusal } from './requests';
import { shareTime } from './share_time';
import { addSharedPage } from './shared_page';
import { addTimelineRoutes } from './timeline_routes';
import { addUploadRoutes } from './upload_routes';

/** The app's server as it is while one develops: what outlives it is in one database and a folder. */
export async function createAlbumServer(dataPath: string, settings: Settings) {
  const database = new Database(dataPath);
  const files = new Files(`${dataPath}-files`, database);
  const phones = new Phones();
  const commands = new Commands(database, phones);
  const notices = new Notices(database, phones);
  const album: Album = {
    settings,
    database,
    files,
    accounts: new Accounts(database),
    families: new Families(database, files),
    moments: new Moments(database, files, commands),
    commands,
    interactions: new Interactions(database, notices),
    notices,
    phones,
  };
  // Connections that browsers keep for later would hold up its end for more than a minute.
  const app: FastifyInstance = fastify({
    forceCloseConnections: true,
    // No phone asks for the head of an answer, and whole videos would be read for it.
    exposeHeadRoutes: false,
    // A proxy on this machine may bring HTTPS, which the links have to have, too.
    trustProxy: 'loopback',
  });

  app.setErrorHandler((error: Partial<Refusal>, _request, reply) => {
    const { statusCode: status = 500, message, details } = error;
    if (status === 500) console.error(error);
    return reply.code(status).send({ status, code: status, message, ...details });
  });
  app.setNotFoundHandler(() => {
    throw new Refusal(404, 'The server knows no such request');
  });
  app.addHook('onClose', async () => database.close());

  // A browser sends the requests of every page that it shows, those of strangers too.
  app.addHook('onRequest', async ({ headers, routeOptions }) => {
    const { 'sec-fetch-site': site = 'none' } = headers;
    if (site !== 'same-origin' && site !== 'none' && !routeOptions.config.isPublic) {
      throw new Refusal(403, "The server answers no pages but the app's own");
    }
  });

  limitBodies(app);
  addPhoneRoutes(app, album);
  addAvatarRoutes(app, album);
  addFileRoutes(app, album);
  addInvitationPage(app, album);
  addSharedPage(app, album);
  addContactPage(app, album);
  addMediaGateway(app, album);
  app.register(async (proxy) => addDeveloperProxy(proxy, album));
  app.register(async (content) => addArticleRoutes(content), { prefix: '/content' });
  app.register(
    async (content) => {
      content.addHook('preHandler', leaveRoom(files));
      addCommentRoutes(content, album);
    },
    { prefix: '/content' },
  );
  app.register(
    async (api) => {
      api.addHook('onRequest', (request) => checkSignature(request, album.accounts));
      api.addHook('preHandler', shareTime());
      // Many bodies can be on their way at once: what counts is the room when they are there.
      api.addHook('preHandler', leaveRoom(files));
      addLoginNotifyRoutes(api, album);
      addFamilyRoutes(api, album);
      addInvitationRoutes(api, album);
      addMomentRoutes(api, album);
      addTimelineRoutes(api, album);
      addInteractionRoutes(api, album);
      addNoticeRoutes(api, album);
      addUploadRoutes(api, album);
    },
    { prefix: '/api' },
  );
  await app.ready();
  return app;
}
