/*
 * Turns raw notices into banners and hands them to the message center in one go. Only two kinds
 * give a banner: invitations of relatives, and earlier moments that come with a text. Others are
 * dropped without an error.
 */
import { getHistoryKeys } from '../../interactions/messages/history_keys';
import { InviteFamilyWidget } from '../../interactions/messages/invite_family_widget';
import { messageCenter } from '../../interactions/messages/message_center';
import {
  MessageCenterBaseItem,
  NoticeType,
} from '../../interactions/messages/message_center_base_item';
import type { MessageCenterWidget } from '../../interactions/messages/message_center_widget';
import { PublishMomentWidget } from '../../interactions/messages/publish_moment_widget';
import { preferences } from '../../platform/preferences';

/** Takes the notices that a page of the family's timeline has brought, and puts their banners up. */
export function takeNotices(notices: readonly unknown[], familyId: string) {
  InviteFamilyWidget.addcustomParameters();
  const widgets = notices.flatMap((notice) => {
    // Each notice has its own try, so a malformed one is reported and skipped while the rest still
    // get their banners.
    try {
      return buildBanner(notice, familyId) ?? [];
    } catch (error) {
      // The moments have come all the same.
      reportError(error);
      return [];
    }
  });
  if (widgets.length > 0) messageCenter.addMessageList(widgets);
}

function buildBanner(notice: unknown, familyId: string): MessageCenterWidget | undefined {
  const { noticeType, body } = MessageCenterBaseItem.fromJson(notice);
  if (noticeType === NoticeType.inviteRelatives) return InviteFamilyWidget.noticeChange(notice);
  if (noticeType !== NoticeType.earlierMoments) return undefined;
  const hasText = typeof body?.text === 'string';
  // Written even if no banner follows: '0' while the notice has a text to show, '1' when it comes
  // without one. A page without such a notice leaves the stored value as it was.
  preferences.set(getHistoryKeys(familyId).isSettled, hasText ? '0' : '1');
  PublishMomentWidget.addcustomParameters({ familyId, momentRes: notice });
  return hasText ? PublishMomentWidget.noticeChange(notice, familyId) : undefined;
}
