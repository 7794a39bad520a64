import { UserTrack } from '../../telemetry/user_track';

/** How the create-family page is reported. */
export const createFamilyDelegate = {
  spmBPoint: 'login_profilebb',
  pageName: 'page_loginprofilebb',
  params: { ev_ct: 'register' },
};

/** Counts what is tapped on the page. */
export const createFamilyTrack = new UserTrack('kirn', {
  spmb: createFamilyDelegate.spmBPoint,
  pageName: createFamilyDelegate.pageName,
  common: createFamilyDelegate.params,
});
