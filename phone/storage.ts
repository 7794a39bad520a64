import { StoredValues } from '../src/platform/stored_values';

/** What the phone itself keeps. The app has its preferences in the same storage. */
export const storage = new StoredValues('phone/');
