import { resolve } from 'node:path';
import { normalizePath } from 'vite';

/** @typedef {import('vite').Rolldown.ChunkingContext} Modules */

/**
 * What the app loads one after the other. What its views share is in one file for each step: dozens of
 * small ones would keep a phone waiting.
 */
const steps = {
  start: ['src/main.tsx'],
  login: ['src/login/welcome/login_index_page.tsx', 'src/login/phone_login/login_ui.tsx'],
  home: ['src/album/main_page_state.tsx'],
};

/** @type {Map<string, string> | undefined} */
let names;

/**
 * Gives the module and all that it needs at once.
 * @param {string} id
 * @param {Modules} modules
 */
function follow(id, modules, found = new Set()) {
  if (!found.has(id)) {
    found.add(id);
    const module = modules.getModuleInfo(id);
    if (!module) throw new Error(`The app has no module ${id}`);
    for (const next of module.importedIds) follow(next, modules, found);
  }
  return found;
}

/** @param {Modules} modules */
function nameModules(modules) {
  const names = new Map();
  const getId = (/** @type {string} */ file) => normalizePath(resolve(file));
  const phone = follow(getId('index.html'), modules);
  for (const [step, files] of Object.entries(steps)) {
    for (const root of files.map(getId)) {
      for (const id of follow(root, modules)) {
        // A page keeps a file of its own, and the phone around the app has only what it needs.
        if (id !== root && !names.has(id)) names.set(id, phone.has(id) ? 'phone' : step);
      }
    }
  }
  return names;
}

/** Which modules of the app are in one file. */
export const groups = [
  {
    debugName: 'step',
    // What they need is in the same file, or in that of an earlier step.
    includeDependenciesRecursively: false,
    /**
     * @param {string} id
     * @param {Modules} modules
     */
    name(id, modules) {
      names ??= nameModules(modules);
      return names.get(id) ?? null;
    },
  },
];
