import { invitationService } from '../../family/invitation/invitation_service';
import { eventBus } from '../../shell/events/event_bus';
import { appRouter } from '../../shell/router/router';

/** Once a user without a family has accepted or declined: the home page looks what is next. */
export function endInvitation() {
  invitationService.clearInvitation();
  appRouter.popUntil('/');
  eventBus.emit('EVENT_VOG_CHECK_CREATE_FAMILY');
}
