// Checks that each area of the app imports only those above it in the README's house, tests included.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';

const [, house = ''] = /^src\/\n([\s\S]*?)^phone\//m.exec(readFileSync('README.md', 'utf8')) ?? [];
const order = [...house.matchAll(/^ {2}(\w+)\/ /gm)].map(([, area]) => area);

const paths = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((path) => join('src', path.replaceAll('\\', '/')))
  .filter((path) => /\.(tsx?|css)$/.test(path));

const faults = paths.flatMap((path) => {
  const area = getArea(path);
  if (area && !order.includes(area)) return `${path}: the README's house has no "${area}"`;
  const imports = readFileSync(path, 'utf8').matchAll(
    /\b(?:from|import|mock|URL)\b[\s(]*['"](\.[^'"]+)/g,
  );
  return [...imports]
    .map(([, target = '']) => join(dirname(path), target))
    .filter((target) => !mayImport(area, target))
    .map((target) => `${path} imports ${target}`);
});
if (faults.length > 0) {
  console.error(['These go against the order of the README:', ...faults].join('\n'));
  process.exitCode = 1;
}

/**
 * Nobody in the app knows the phone or the server, and only the root application knows itself.
 * @param {string | undefined} area
 * @param {string} target
 */
function mayImport(area, target) {
  if (!target.startsWith('src/')) return false;
  const other = getArea(target);
  return !area || (other !== undefined && order.indexOf(other) <= order.indexOf(area));
}

/**
 * The root application has none.
 * @param {string} path
 */
function getArea(path) {
  return /^src\/(\w+)\//.exec(path)?.[1];
}
