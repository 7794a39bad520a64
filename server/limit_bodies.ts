import type { FastifyInstance } from 'fastify';
import { Refusal } from './requests';

/** Twice as many as 500 moments with 18 photos each have, the most that a phone creates at once. */
const maxParts = 100_000;

/** Refuses bodies of so many parts that all others would have to wait until they are read. */
export function limitBodies(app: FastifyInstance) {
  const readJson = app.getDefaultJsonParser('error', 'error');
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) => {
    const text = String(body);
    let count = 0;
    for (const start of '{[,') {
      for (let at = text.indexOf(start); at >= 0; at = text.indexOf(start, at + 1)) {
        count += 1;
        if (count > maxParts) return done(new Refusal(400, 'No phone sends so much at once'));
      }
    }
    readJson(request, text, done);
  });
}
