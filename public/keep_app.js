// Starts the app without a network, from files that it keeps. The build writes above this its own
// `version`, and which `files` the app has, each with its hash.
//
// Phones go on with the last one that they got, even if the server has none any more. Whoever wants to
// be rid of it puts one in its place that unregisters itself.

/** How long the server may take for the page, in milliseconds. In a tunnel it can be silent. */
const patience = 2000;

/** Only Chromium has these data. */
const isWebKit = !('userAgentData' in navigator);

// The next one takes over once the app has ended: until then its page needs the files of its own build.
addEventListener('install', (event) => event.waitUntil(keepFiles()));
addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (origin !== location.origin) return;
  if (pathname in files || pathname.startsWith('/assets/')) {
    const load = request.mode === 'navigate' ? loadPage : loadFile;
    event.respondWith(load(request, pathname));
  } else if (isWebKit && request.destination === 'image') {
    // It caches nothing that a worker leaves alone: stored pictures would load anew at each start.
    event.respondWith(fetch(request));
  }
});

async function keepFiles() {
  const cache = await caches.open(version);
  // One after the other, since the user comes first.
  for (const [path, integrity] of Object.entries(files)) {
    if (await cache.match(path)) continue;
    const load = (cache) => fetch(path, { cache, integrity, priority: 'low' });
    // Most files are those of the last build: its hash tells whether one still holds.
    await cache.put(path, await load('force-cache').catch(() => load('reload')));
  }
}

/** Those of the next build may just be coming. */
async function dropOldFiles() {
  const versions = await caches.keys();
  for (const old of versions.slice(0, versions.indexOf(version))) await caches.delete(old);
}

/** Finds a file of this build, or code of another, which has a hash in its name. */
const find = (path) =>
  caches
    .match(path, path in files ? { cacheName: version } : {})
    // A phone that can't read what it keeps still has the network.
    .catch(() => undefined);

/** Code that has just come with the server's page, by its name. */
const newCode = new Map();

const loadFile = async (request, path) =>
  (await find(path)) ?? newCode.get(path)?.clone() ?? fetch(request);

/** Gives the server's page, or the kept one if that doesn't come in time. */
async function loadPage(request, path) {
  const kept = await find(path);
  if (!kept) return fetch(request);
  // At each start, since WebKit doesn't tell a worker that it has taken over.
  void dropOldFiles();
  const late = new Promise((resolve) => setTimeout(resolve, patience, kept));
  return Promise.race([loadNewest(request), late]).catch(() => kept);
}

/** Gives the server's page once the code is there that it starts with: without that it stays white. */
async function loadNewest(request) {
  const [answer, page] = await loadWhole(request);
  const names = page.match(/\/assets\/[^"]+/g) ?? [];
  const loadCode = async (name) => newCode.set(name, (await loadWhole(name))[0]);
  await Promise.all(names.filter((name) => !(name in files)).map(loadCode));
  return answer;
}

async function loadWhole(request) {
  const answer = await fetch(request);
  if (answer.status >= 400) throw new Error(`${answer.status} ${answer.url}`);
  return [answer, await answer.clone().text()];
}
