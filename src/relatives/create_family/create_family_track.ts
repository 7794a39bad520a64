import { createUserTrack } from '../../telemetry/page_track/user_track_controller';

/** How the create-family page is reported. */
export const createFamilyDelegate = {
  spmBPoint: 'login_profilebb',
  pageName: 'page_loginprofilebb',
  params: { ev_ct: 'register' },
};

/** Counts what is tapped on the page. */
export const createFamilyTrack = createUserTrack(createFamilyDelegate, createFamilyDelegate.params);
