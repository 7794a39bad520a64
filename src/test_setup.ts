import { afterEach, beforeEach } from 'vitest';
import { collectErrors, takeErrors } from './platform/test_errors';

collectErrors();

beforeEach(() => localStorage.clear());

afterEach(() => {
  const [error] = takeErrors();
  if (error) throw error;
});
