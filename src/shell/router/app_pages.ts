/**
 * What pages take from their path, texts all of them; whoever opens one gives all that isn't optional.
 * Areas add their pages in their `app_hook.tsx`. Those that take nothing are missing.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the areas fill it
export interface AppPages {}

/** What a page may count on: the host opens pages, too, and may leave something out. */
export type PageParams<Path> = Path extends keyof AppPages ? Partial<AppPages[Path]> : object;
