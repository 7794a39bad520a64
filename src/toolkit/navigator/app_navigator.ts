import { Navigator } from './navigator';

/** The routes of the running app. */
export const appNavigator = new Navigator();
