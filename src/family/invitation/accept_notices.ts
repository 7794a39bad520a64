import { eventBus } from '../../shell/events/event_bus';
import { record, text } from '../../toolkit/record';
import type { AcceptInviteItem } from '../accept_invite_item';

declare module '../../shell/events/app_events' {
  interface AppEvents {
    EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE: { accept_list: readonly AcceptInviteItem[] };
  }
}

class JoinedMember extends record({
  nickname: text('nickname'),
  avatarUrl: text('avatar_url'),
}) {}

/** How long the first ones are collected, in milliseconds: the server tells of them one by one. */
const collectionTime = 2000;

/** Tells the app who has joined by an invitation of the user. */
export class AcceptNotices {
  #joined: AcceptInviteItem[] = [];
  #state: 'new' | 'collecting' | 'open' = 'new';

  /** Takes a notice of the message centre. After the first ones each is told at once. */
  add({ body }: { readonly body?: unknown }) {
    const { nickname, avatarUrl = '' } = JoinedMember.fromJson(body ?? {});
    if (!nickname) return;
    this.#joined.push({ nickname, avatarUrl });
    if (this.#state === 'open') this.#tell();
    if (this.#state !== 'new') return;
    this.#state = 'collecting';
    setTimeout(() => {
      this.#state = 'open';
      this.#tell();
    }, collectionTime);
  }

  #tell() {
    const joined = this.#joined;
    this.#joined = [];
    eventBus.emit('EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE', { accept_list: joined });
  }
}
