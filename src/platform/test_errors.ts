import { captureErrors } from './capture_errors';

/** Errors that reached the window and that no test has taken yet. */
let errors: unknown[] = [];

/** Collects what nobody has caught. Vitest leaves that to the page once it listens for errors. */
export function collectErrors() {
  captureErrors((error) => errors.push(error));
}

/** Gives a test the uncaught errors that it expects; those that nobody takes fail it. */
export function takeErrors() {
  const taken = errors;
  errors = [];
  return taken;
}
