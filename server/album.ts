import type { Accounts } from './accounts';
import type { Commands } from './commands';
import type { Database } from './database';
import type { Families } from './families';
import type { Files } from './files';
import type { Interactions } from './interactions';
import type { Moments } from './moments';
import type { Notices } from './notices';
import type { Phones } from './phones';

/** Those settings of the app's .env files that bind the server too. */
export interface Settings {
  readonly VITE_API_URL: string;
  readonly VITE_TEST_API_URL: string;
  readonly VITE_PRE_RELEASE_API_URL: string;
  readonly VITE_STORAGE_HOSTS: string;
  readonly VITE_STORAGE_REFERER: string;
  readonly VITE_ANDROID_APP_KEY: string;
  readonly VITE_IOS_APP_KEY: string;
  readonly VITE_CONTACT_TEXT: string;
  readonly VITE_COMMENTS_APP_ID: string;
  readonly VITE_COMMENTS_SECRET: string;
}

/** What all parts of the server work with. */
export interface Album {
  readonly settings: Settings;
  readonly database: Database;
  readonly files: Files;
  readonly accounts: Accounts;
  readonly families: Families;
  readonly moments: Moments;
  readonly commands: Commands;
  readonly interactions: Interactions;
  readonly notices: Notices;
  readonly phones: Phones;
}
