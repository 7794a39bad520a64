/*
 * Checks loggers with outputs that collect text instead of the console. Loggers are kept by name
 * for as long as the module lives, so each test must be the first to ask for the names it sets up.
 */
import { expect, test } from 'vitest';
import { JUXLogger } from './jux_logger';

test('the first request for a name settles how its logger writes', () => {
  const written: string[] = [];
  const write = (text: string) => void written.push(text);
  const output = { debug: write, info: write, error: write };
  const logger = JUXLogger.get({ output, printer: ({ level, message }) => `${level}: ${message}` });

  // "Default" is also the name when none is given, so this finds the same logger and its printer
  // is ignored.
  expect(JUXLogger.get({ name: 'Default', printer: () => 'other' })).toBe(logger);
  logger.info('abc');
  JUXLogger.get({ name: 'Silent', output, filter: () => false }).info('abc');
  expect(written).toEqual(['info: Default abc']);
});

test('an error is written with the top of its stack', () => {
  const written: string[] = [];
  const write = (text: string) => void written.push(text);
  const logger = JUXLogger.get({
    name: 'Likes',
    output: { debug: write, info: write, error: write },
  });
  const error = new TypeError('no answer');
  error.stack = `TypeError: no answer\n${'    at send\n'.repeat(20)}`;

  logger.error('Like failed', error);

  const lines = written[0]?.split('\n') ?? [];
  expect(lines[2]).toBe('Likes Like failed');
  expect(lines[3]).toBe('TypeError: no answer');
  expect(lines.filter((line) => line.includes('at send'))).toHaveLength(8);
});
