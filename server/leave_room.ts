import type { FastifyRequest } from 'fastify';
import type { Files } from './files';

declare module 'fastify' {
  interface FastifyContextConfig {
    addsNothing?: boolean;
  }
}

/** For POST requests that only read or delete. */
export const addsNothing = { config: { addsNothing: true } };

/** On a full disk people still log in, look on and delete. */
export function leaveRoom(files: Files) {
  return async ({ method, routeOptions }: FastifyRequest) => {
    const isAdding = method === 'POST' || method === 'PATCH';
    if (isAdding && !routeOptions.config.addsNothing) files.checkRoomForText();
  };
}
