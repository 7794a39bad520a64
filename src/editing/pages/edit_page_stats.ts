/*
 * Reports what users do on the two pages where moments are edited. A reporter for each page is
 * built as the module loads and stays bound to that page's ids, so the stat methods only choose an
 * event name, a code and extra params. Every report carries the family's fields too, the same that
 * `getDelegate` gives as params of the page.
 */
import type { FamilyItem } from '../../family/family_item';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import type { UserTrackParams } from '../../telemetry/user_track';

const momentEditPage = { spmBPoint: 'multieditmo', pageName: 'page_multieditmo' };
const feedEditPage = { spmBPoint: 'editmo', pageName: 'page_editmo' };
/**
 * `createReporter` can be called above its definition because function declarations are hoisted,
 * but the page constants have to stand before these lines.
 */
const reportMoment = createReporter(momentEditPage);
const reportFeed = createReporter(feedEditPage);

/** How the page is used on which medias become moments. */
export const MomentEditPageStat = {
  getDelegate: (family?: FamilyItem) => ({ ...momentEditPage, params: describe(family) }),

  statPublishButtonClick: (family: FamilyItem | undefined, type: 'addscan' | 'manual') =>
    reportMoment('click', 'publish_click', 'publish', family, { type }),
  statDairyCheckDisplay: (family?: FamilyItem) =>
    reportMoment('expose', 'dairy_check_display', 'dairy_check', family),
  /** "1" if the moments go out without a diary, else "0". */
  statDairyCheckClick: (family: FamilyItem | undefined, type: '0' | '1') =>
    reportMoment('expose', 'dairy_check_click', 'dairy_check', family, { type }),
  statDeleteMenuItemClick: (family?: FamilyItem) =>
    reportMoment('click', 'deletemo_click', 'deletemo', family),
  statChangeTimeMenuItemClick: (family?: FamilyItem) =>
    reportMoment('click', 'changetime_click', 'changetime', family),
  statAddMoreBttonClick: (family?: FamilyItem) =>
    reportMoment('click', 'addmore_click', 'addmore', family),
  statDeleteMediaItemClick: (family?: FamilyItem) =>
    reportMoment('click', 'delete_photo_click', 'delete_photo', family),
};

/** The same for the page of a published moment. */
export const FeedEditPageStat = {
  getDelegate: (family?: FamilyItem) => ({ ...feedEditPage, params: describe(family) }),

  statDeleteMediaItemClick: (family?: FamilyItem) =>
    reportFeed('click', 'delete_photo_click', 'delete_photo', family),
};

/**
 * Without a family the ids are empty strings, so the keys are there in any case.
 */
function describe(family?: FamilyItem) {
  return {
    familyid: family?.familyId ?? '',
    kinship: family?.statRoleType ?? '',
    ev_ct: 'album',
  };
}

function createReporter(page: typeof momentEditPage) {
  const track = createUserTrack(page);
  return (
    kind: 'click' | 'expose',
    name: string,
    code: string,
    family?: FamilyItem,
    params?: UserTrackParams,
  ) => {
    // Params of the event win over family fields of the same name. The one code fills both `spmc`
    // and `spmd`, and nobody waits for the result.
    void track[kind](name, { ...describe(family), ...params }, { spmc: code, spmd: code });
  };
}
