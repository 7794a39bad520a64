import { dirname, join } from 'node:path';
import { type FastifyInstance, fastify } from 'fastify';
import { Accounts } from './accounts';
import type { Album, Settings } from './album';
import { addAvatarRoutes } from './avatar_routes';
import { checkSignature } from './caller';
import { DataFile } from './data_file';
import { Database } from './database';
import { addDeveloperProxy } from './developer_proxy';
import { Families } from './families';
import { addFamilyRoutes } from './family_routes';
import { Files } from './files';
import { addInvitationPage } from './invitation_page';
import { addInvitationRoutes } from './invitation_routes';
import { addLoginNotifyRoutes } from './login_notify_routes';
import { addMediaGateway } from './media_gateway';
import { addPhoneRoutes } from './phone_routes';
import { Phones } from './phones';
import { Refusal } from './requests';

/** The app's server as it is while one develops: its state is in memory and in files. */
export async function createAlbumServer(dataPath: string, settings: Settings) {
  const database = new Database(dataPath);
  const data = new DataFile(`${dataPath}.json`);
  const files = new Files(join(dirname(dataPath), 'files'), data);
  const album: Album = {
    settings,
    database,
    data,
    files,
    accounts: new Accounts(data),
    families: new Families(data, files),
    phones: new Phones(),
  };
  const app: FastifyInstance = fastify();

  app.setErrorHandler((error: Partial<Refusal>, _request, reply) => {
    const { statusCode: status = 500, message, details } = error;
    if (status === 500) console.error(error);
    return reply.code(status).send({ status, code: status, message, ...details });
  });
  app.setNotFoundHandler(() => {
    throw new Refusal(404, 'The server knows no such request');
  });
  app.addHook('onClose', async () => {
    data.close();
    database.close();
  });

  // A browser sends the requests of every page that it shows, those of strangers too.
  app.addHook('onRequest', async ({ headers, routeOptions }) => {
    const { 'sec-fetch-site': site = 'none' } = headers;
    if (site !== 'same-origin' && site !== 'none' && !routeOptions.config.isPublic) {
      throw new Refusal(403, "The server answers no pages but the app's own");
    }
  });

  addPhoneRoutes(app, album);
  addAvatarRoutes(app, album);
  addInvitationPage(app, album);
  addMediaGateway(app, album);
  app.register(async (proxy) => addDeveloperProxy(proxy, album));
  app.register(
    async (api) => {
      api.addHook('onRequest', (request) => checkSignature(request, album.accounts));
      addLoginNotifyRoutes(api, album);
      addFamilyRoutes(api, album);
      addInvitationRoutes(api, album);
    },
    { prefix: '/api' },
  );
  await app.ready();
  return app;
}
