import type { Route } from '../../toolkit/navigator/route';

/**
 * The page or dialog that the user is to finish first. While it is open, no invitation and no link
 * opens anything above it or in its place.
 */
export const busyRoute: { current?: Route } = {};
