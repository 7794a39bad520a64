import type { Navigator } from '../../src/toolkit/navigator/navigator';
import { slideFromRight } from '../../src/toolkit/navigator/transitions';
import { useChanges } from '../../src/toolkit/use_changes';
import { Choice } from '../panel/choice';
import { ask } from '../screen/dialog';
import { PhonePage } from '../screen/phone_page';
import type { PermissionState, Settings } from '../settings';

type Permission = 'photos' | 'contacts' | 'notifications';

/** By the codes of the permission service, which has one for photos on each system. */
const permissions: Record<number, Permission> = {
  2: 'contacts',
  9: 'photos',
  14: 'photos',
  16: 'notifications',
};

const questions = {
  photos: 'Allow 禾苗册 to see your photos and videos?',
  contacts: 'Allow 禾苗册 to read your contacts?',
  notifications: 'Allow 禾苗册 to send you notifications?',
};

/** What the app may do on this phone, as its owner says. */
export class Permissions {
  /** What the owner is being asked. */
  readonly #questions: Partial<Record<Permission, Promise<void>>> = {};

  constructor(
    private readonly settings: Settings,
    private readonly screen: Navigator,
  ) {}

  get(code: number) {
    return this.settings.values[find(code)];
  }

  /** Asks the owner, unless they have allowed it or want to hear no more of it. */
  async request(code: number) {
    const permission = find(code);
    if (this.get(code) === 'denied') {
      this.#questions[permission] ??= this.#ask(permission);
      await this.#questions[permission];
    }
    return this.get(code);
  }

  async #ask(permission: Permission) {
    const answer = await ask<PermissionState>(this.screen, {
      title: questions[permission],
      answers:
        this.settings.values.os === 'ios'
          ? { Deny: 'neverAskAgain', Allow: 'granted' }
          : { 'Never ask again': 'neverAskAgain', Deny: 'denied', Allow: 'granted' },
    });
    this.#questions[permission] = undefined;
    if (answer) this.settings.change({ [permission]: answer });
  }

  /** The page of the phone's settings that belongs to the app. */
  openSettings() {
    this.screen.push({
      view: (route) => (
        <PhonePage title="Settings · 禾苗册" onClose={() => route.close()}>
          <PermissionChoices settings={this.settings} />
        </PhonePage>
      ),
      transition: slideFromRight,
    });
  }
}

function find(code: number) {
  const permission = permissions[code];
  if (!permission) throw new Error(`This phone has no permission ${code}`);
  return permission;
}

export function PermissionChoices({ settings }: { settings: Settings }) {
  const values = useChanges(settings, () => settings.values);
  const states = { Ask: 'denied', Allowed: 'granted', Never: 'neverAskAgain' } as const;
  return Object.entries({
    Photos: 'photos',
    Contacts: 'contacts',
    Notifications: 'notifications',
  } as const).map(([label, permission]) => (
    <Choice
      key={permission}
      label={label}
      options={states}
      value={values[permission]}
      onChoose={(state) => settings.change({ [permission]: state })}
    />
  ));
}
