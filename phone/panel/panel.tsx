/*
 * Lets a tester play the world around the app: the account, pages and links, settings, the
 * gallery, permissions and messages. Controls call the parts of the given phone directly and keep
 * no state of the phone themselves. Where a value is shown, it is read from the part that owns it,
 * so changes from elsewhere appear too. Pages and links are edited as text and taken apart only
 * when they are sent.
 */
import type { ReactNode } from 'react';
import { useChanges } from '../../src/toolkit/use_changes';
import { clipboard } from '../components/clipboard';
import { PermissionChoices } from '../components/permissions';
import type { Phone } from '../phone';
import { AccountPanel } from './account_panel';
import { Choice } from './choice';
import { Command } from './command';
import { EventList } from './event_list';
import { GalleryPanel } from './gallery_panel';
import { LabelledRow } from './labelled_row';
import styles from './panel.module.css';
import { UploadList } from './upload_list';

/** Pages that no other page of the app opens, with what the host would give them. */
const wechatInvitationPage = describePage('/flarn/wechatInvitationPage', {
  familyId: '1',
  currentUserRoleType: 'mother',
  currentFamilyItem: { family_id: '1', role_type: 'mother' },
  joinedMembersList: [{ nickname: '妈妈', role_type: 'mother', group_type: 'parent' }],
});
/**
 * Two invitations, with the ids 1 and 2, that differ only in their ids and the child's name. The
 * whole response travels as one parameter in JSON.
 */
const inviteNotice = describePage('/flarn/inviteNotice', {
  familyInviteResponse: {
    data: ['小米', '豆豆'].map((nickname, index) => ({
      family_id: String(index + 1),
      invite_id: String(index + 1),
      role_type: 'grandma',
      nickname: '奶奶',
      inviter_name: '妈妈',
      family_info: { members: ['妈妈', '爸爸'], member_cnt: 2, kids: [{ nickname }] },
    })),
  },
});

/**
 * Without a path or question mark, since the whole text is parsed as a query.
 */
const links = {
  'Home page': 'biztype=home_page&family_id=1',
  Moment: 'biztype=moment_detail&family_id=1&moment_id=1&comment_id=1',
  Invitation: 'biztype=from_invite&biz_invite_code=1',
};

/** The channels on which the app gets messages, by what they tell. */
const pushChannels: Record<string, string> = {
  Moments: 'vog_moment_cmd',
  Comments: 'vog_im',
  Notices: 'vog_notice',
};

/** Everything that happens to a phone from outside. */
export function Panel({ phone }: { phone: Phone }) {
  // Each command shows what its action gives back, or the message of its error. That is why the
  // actions below catch nothing themselves: broken JSON in a test event, for instance, ends up as
  // a note beside its button.
  return (
    <aside className={styles.panel} aria-label="Panel">
      <header>
        <h1>禾苗册{phone.name && ` · ${phone.name}`}</h1>
        <p>The app runs in the phone. Here you play what happens around it.</p>
      </header>
      <div className={styles.groups}>
        <Group title="Account">
          <AccountPanel account={phone.account} owner={phone.name} />
        </Group>
        <Group title="Open">
          <Command
            name="Open page"
            label="Page"
            examples={{
              'Test page': '/flarn/flarnPage',
              Gallery: '/flarn/gallery',
              Toolbox: '/flarn/detectConfigPage',
              'Test login': '/flarn/loginPage',
              'Invite by WeChat': wechatInvitationPage,
              'Several invitations': inviteNotice,
              Article: '/flarn/article?id=17666474540323656139',
            }}
            onRun={(url) => phone.pages.open(...parsePage(url))}
          />
          <Command
            name="Send link"
            label="Launch link"
            examples={links}
            onRun={(query) => phone.broadcasts.openLink(parseQuery(query))}
          />
          <LabelledRow label="Container">
            <button type="button" className={styles.quiet} onClick={() => phone.pages.openSecond()}>
              Open a second
            </button>
            <button
              type="button"
              className={styles.quiet}
              onClick={() => phone.pages.closeSecond()}
            >
              Close it
            </button>
          </LabelledRow>
        </Group>
        <PhoneGroup phone={phone} />
        <Group title="Gallery">
          <GalleryPanel gallery={phone.gallery} />
        </Group>
        <Group title="Permissions">
          <PermissionChoices settings={phone.settings} />
        </Group>
        <Group title="Send">
          <Command
            name="Push"
            label="Push message"
            examples={{ Moments: '{}', Comments: '{}', Notices: '{}' }}
            onRun={async (data, name) => {
              // `name` is the chosen example, not the typed text, so the names of the examples
              // must match the keys of `pushChannels`. `Comments` goes out on `vog_im`. A name
              // without an entry would serve as the channel itself.
              const phones = await phone.push.send(pushChannels[name] ?? name, data);
              return `Sent to ${phones} ${phones === 1 ? 'phone' : 'phones'}`;
            }}
          />
          <Command
            name="Broadcast"
            label="Test event"
            examples={{ msg_test_flarn: '{"key_increment":1}' }}
            onRun={(data, name) => phone.broadcasts.send(name, JSON.parse(data))}
          />
          <Command
            name="Copy"
            label="Clipboard"
            examples={{ Invitation: 'TQL:1' }}
            onRun={async (text) => {
              // Awaited, so that the note says `Copied` only after the text is written. If that
              // fails, the error is shown instead.
              await clipboard.write(text);
              return 'Copied';
            }}
          />
        </Group>
      </div>
      <UploadList uploader={phone.uploader} />
      <EventList log={phone.log} />
    </aside>
  );
}

/**
 * Each choice hands on only the one value it stands for. The `as const` on the text options keeps
 * their exact types, so a misspelt value fails the type check instead of reaching the settings.
 */
function PhoneGroup({ phone: { settings, launcher } }: { phone: Phone }) {
  const values = useChanges(settings, () => settings.values);
  const { os, textScale, volume, network, contactCount, hasWeChat, build } = values;
  // Belongs to the launcher and not to the settings, so it needs a subscription of its own.
  const lifecycle = useChanges(launcher, () => launcher.lifecycle);
  return (
    <Group title="Phone">
      <Choice
        label="System"
        options={{ Android: 'android', iOS: 'ios' } as const}
        value={os}
        onChoose={(os) => settings.change({ os })}
      />
      <Choice
        label="Text size"
        options={{ '85%': 0.85, '100%': 1, '115%': 1.15, '130%': 1.3, '200%': 2 }}
        value={textScale}
        onChoose={(textScale) => settings.change({ textScale })}
      />
      <Choice
        label="Volume"
        options={{ Off: 0, '50%': 0.5, '100%': 1 }}
        value={volume}
        onChoose={(volume) => settings.change({ volume })}
      />
      <Choice
        label="Network"
        options={{ 'Wi-Fi': 'wifi', Mobile: 'mobile', None: 'none' } as const}
        value={network}
        onChoose={(network) => settings.change({ network })}
      />
      <Choice
        label="Address book"
        options={{ '0': 0, '50': 50, '5,000': 5000 }}
        value={contactCount}
        onChoose={(contactCount) => settings.change({ contactCount })}
      />
      <Choice
        label="WeChat"
        options={{ Installed: true, Missing: false }}
        value={hasWeChat}
        onChoose={(hasWeChat) => settings.change({ hasWeChat })}
      />
      <Choice
        label="Next build"
        options={{ Store: 'store', Test: 'test' } as const}
        value={build}
        onChoose={(build) => settings.change({ build })}
      />
      <Choice
        label="Lifecycle"
        options={
          {
            Resumed: 'resumed',
            Inactive: 'inactive',
            Paused: 'paused',
            Detached: 'detached',
          } as const
        }
        value={lifecycle}
        onChoose={(state) => launcher.choose(state)}
      />
    </Group>
  );
}

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={styles.group}>
      <h2>{title}</h2>
      {children}
    </section>
  );
}

/**
 * Writes a page with its parameters as one line that can be edited in the field; `parsePage` takes
 * it apart again. Used above while the module loads, which works because function declarations are
 * hoisted.
 */
function describePage(path: string, params: Record<string, unknown>) {
  // Texts stay as they are, and all else becomes JSON: `familyId` is written as `1`, a list of
  // members as an encoded JSON array. Parsing the line gives texts back, so the JSON stays JSON
  // for the page.
  const texts = Object.entries(params).map(([name, value]) => [
    name,
    typeof value === 'string' ? value : JSON.stringify(value),
  ]);
  return `${path}?${new URLSearchParams(Object.fromEntries(texts))}`;
}

/**
 * Splits at the first question mark only, so later ones stay in the query. `/flarn/gallery` has
 * none and gets empty parameters. The id in `/flarn/article?id=17666474540323656139` remains a
 * text, as a number couldn't hold all its digits.
 */
function parsePage(url: string): [path: string, params: Record<string, string>] {
  const [path = '', query = ''] = url.trim().split(/\?(.*)/s);
  return [path, parseQuery(query)];
}

/**
 * Turns `biztype=home_page&family_id=1` into an object with two texts. If a name comes twice, the
 * last value counts.
 */
function parseQuery(query: string) {
  return Object.fromEntries(new URLSearchParams(query));
}
