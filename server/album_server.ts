import { dirname, join } from 'node:path';
import { type FastifyInstance, fastify } from 'fastify';
import { Accounts } from './accounts';
import type { Album, Settings } from './album';
import { checkSignature } from './caller';
import { DataFile } from './data_file';
import { addDeveloperProxy } from './developer_proxy';
import { Files } from './files';
import { addMediaGateway } from './media_gateway';
import { addMemberRoutes } from './member_routes';
import { addPhoneRoutes } from './phone_routes';
import { Phones } from './phones';
import { Refusal } from './requests';

/** The app's server as it is while one develops: its state is in memory and in files. */
export async function createAlbumServer(dataPath: string, settings: Settings) {
  const data = new DataFile(dataPath);
  const album: Album = {
    settings,
    data,
    files: new Files(join(dirname(dataPath), 'files'), data),
    accounts: new Accounts(data),
    phones: new Phones(),
  };
  const app: FastifyInstance = fastify();

  app.setErrorHandler((error: Partial<Refusal>, _request, reply) => {
    const { statusCode: status = 500, message } = error;
    if (status === 500) console.error(error);
    return reply.code(status).send({ status, message });
  });
  app.setNotFoundHandler(() => {
    throw new Refusal(404, 'The server knows no such request');
  });
  app.addHook('onClose', async () => data.close());

  // A browser sends the requests of every page that it shows, those of strangers too.
  app.addHook('onRequest', async ({ headers }) => {
    const { 'sec-fetch-site': site = 'none' } = headers;
    if (site !== 'same-origin' && site !== 'none') {
      throw new Refusal(403, "The server answers no pages but the app's own");
    }
  });

  addPhoneRoutes(app, album);
  addMediaGateway(app, album);
  app.register(async (proxy) => addDeveloperProxy(proxy, album));
  app.register(
    async (api) => {
      api.addHook('onRequest', (request) => checkSignature(request, album.accounts));
      addMemberRoutes(api, album);
    },
    { prefix: '/api' },
  );
  await app.ready();
  return app;
}
