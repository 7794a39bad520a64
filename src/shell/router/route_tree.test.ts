import { expect, test } from 'vitest';
import { RouteTree } from './route_tree';

const tree = new RouteTree<{ routePath: string; id: number }>();
const paths = ['/', '/a', '/a', '/b/:id', '/b/new', '/c/:id/edit', '/c/list', '/d/', '/:x/y/:z'];
for (const [id, routePath] of paths.entries()) tree.addRoute({ routePath, id });

test.each([
  ['/', 0, {}],
  ['/a', 1, {}],
  ['/a/', undefined],
  ['/a/b', undefined],
  ['/b', undefined],
  ['/b/7', 3, { id: '7' }],
  ['/b/new', 3, { id: 'new' }],
  ['/b/', 3, { id: '' }],
  ['/b/7?id=8&x=%E5%AE%9D+%2B&y&x2=a=b?z=1', 3, { id: '8', x: '宝 +', y: '', x2: 'a=b' }],
  // The parameter comes first and leads nowhere.
  ['/c/list', undefined],
  ['/c/1/edit', 5, { id: '1' }],
  ['/d/', 7, {}],
  ['/b/y/2', 8, { x: 'b', z: '2' }],
])('%s is served by route %s', (path, id, parameters?: Record<string, string>) => {
  const match = tree.matchRoute(path);
  expect(match?.route.id).toBe(id);
  expect(match?.parameters).toEqual(parameters);
});

test('there is one default route', () => {
  expect(() => tree.addRoute({ routePath: '/', id: 9 })).toThrow(
    'Default route was already defined',
  );
});
