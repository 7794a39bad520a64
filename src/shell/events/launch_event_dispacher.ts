/*
 * Holds a link until the families have loaded, then opens what it points to. Either half can come
 * first: onLink stores the payload as a LaunchLink, the handler set up in init marks the families
 * as loaded, and both end in #dispatch, which goes on only when it has both. From there the
 * opening is handed to the event bus and the router, and dispose returns to the starting state.
 */
import { record, text } from '../../toolkit/record';
import { busyRoute } from '../router/busy_route';
import { appRouter } from '../router/router';
import { eventBus } from './event_bus';
import { type LinkPayload, zqLinkEventDispacher } from './zq_link_event_dispacher';

class LaunchLink extends record({
  bizType: text('biztype'),
  familyId: text('family_id'),
  momentId: text('moment_id'),
  commentId: text('comment_id'),
}) {}

const familiesEvent = 'family_init_finish';

/** Opens the family or the moment of a link, as soon as the families are loaded. */
class LaunchEventDispacher {
  #link: LaunchLink | undefined;
  #hasFamilies = false;

  /** Takes a link, in place of one that still waits. */
  readonly onLink = (payload: LinkPayload) => {
    this.#link = LaunchLink.fromJson(payload);
    this.#dispatch();
  };

  /** Waits for the families, once. */
  init() {
    eventBus.on(familiesEvent, (showInvited) => {
      console.info(`LaunchEventDispacher Family Init Finish showIvited ${showInvited}`);
      this.#hasFamilies = true;
      this.#dispatch();
      eventBus.off(familiesEvent);
    });
  }

  dispose() {
    eventBus.off(familiesEvent);
    zqLinkEventDispacher.unRegister('home_page');
    zqLinkEventDispacher.unRegister('moment_detail');
    this.#link = undefined;
    this.#hasFamilies = false;
  }

  #dispatch() {
    const link = this.#link;
    if (!link || !this.#hasFamilies) {
      // The number tells what has arrived: 0 is nothing, 1 only the families, 2 only the link. A
      // link that comes before the families logs 2 and stays stored.
      const state = (this.#hasFamilies ? 1 : 0) + (link ? 2 : 0);
      console.info(`LaunchEventDispacher state not full state:{${state}}`);
      return;
    }
    // Forgotten before it is opened, so a later dispatch can't open the same link again. This also
    // means that a link which is refused further down is dropped, not kept for another try.
    this.#link = undefined;
    if (link.bizType === 'home_page') this.#openFamily(link);
    else if (link.bizType === 'moment_detail') this.#openMoment(link);
    else if (!link.bizType) console.info('LaunchEventDispacher scene is null');
  }

  #openFamily({ familyId }: LaunchLink) {
    console.info(`LaunchEventDispacher SCENE_HOME_PAGE familyId:{${familyId}}`);
    if (!familyId) return;
    eventBus.emit('EVENT_VOG_SWITCH_FAMILY', { family_id: familyId });
    // The user may be looking at another of the home page's tabs.
    eventBus.emit('JUMP_TO_PAGE', 0);
  }

  #openMoment({ familyId, momentId, commentId }: LaunchLink) {
    if (busyRoute.current?.isOpen) {
      // Nothing opens over an invitation.
      console.info('LaunchEventDispacher SCENE_MOMENT_DETAIL showInvited');
      return;
    }
    console.info(
      `LaunchEventDispacher SCENE_MOMENT_DETAIL familyId:{${familyId}} momentId:{${momentId}} commentId:{${commentId}}`,
    );
    if (!familyId || !momentId) return;
    eventBus.emit('EVENT_VOG_SWITCH_FAMILY', { family_id: familyId });
    appRouter.pushWithParams('/flarn/momentDetailPage', { momentid: momentId, familyid: familyId });
  }
}

export const launchEventDispacher = new LaunchEventDispacher();
