import { PermissionGroup, PermissionStatus } from '../../src/platform/host_api/phone_channel';
import type { Navigator } from '../../src/toolkit/navigator/navigator';
import type { Route } from '../../src/toolkit/navigator/route';
import { slideFromRight } from '../../src/toolkit/navigator/transitions';
import { useChanges } from '../../src/toolkit/use_changes';
import { Choice } from '../panel/choice';
import { ask } from '../screen/dialog';
import { PhonePage } from '../screen/phone_page';
import type { PermissionState, Settings } from '../settings';

type Permission = 'photos' | 'contacts' | 'notifications';

/** By the codes of the permission service, which has one for photos on each system. */
const permissions: Record<PermissionGroup, Permission> = {
  [PermissionGroup.contacts]: 'contacts',
  [PermissionGroup.photos]: 'photos',
  [PermissionGroup.storage]: 'photos',
  [PermissionGroup.notification]: 'notifications',
};

const { denied, granted, neverAskAgain, unknown } = PermissionStatus;

/** What the permission service says for it. An iPhone asks only once: after that "denied" is final. */
const statuses = {
  android: { denied, granted, neverAskAgain },
  ios: { denied: unknown, granted, neverAskAgain: denied },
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
  #settingsPage: Route | undefined;

  constructor(
    private readonly settings: Settings,
    private readonly screen: Navigator,
  ) {}

  get(code: PermissionGroup) {
    const { values } = this.settings;
    return statuses[values.os][values[permissions[code]]];
  }

  /** Asks the owner, unless they have allowed it or want to hear no more of it. */
  async request(code: PermissionGroup) {
    const permission = permissions[code];
    if (this.settings.values[permission] === 'denied') {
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
    if (this.#settingsPage?.isOpen) return;
    this.#settingsPage = this.screen.push({
      view: (route) => (
        <PhonePage title="Settings · 禾苗册" onClose={() => route.close()}>
          <PermissionChoices settings={this.settings} />
        </PhonePage>
      ),
      transition: slideFromRight,
    });
  }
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
