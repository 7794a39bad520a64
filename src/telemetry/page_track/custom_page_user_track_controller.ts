import type { UserTrackParams } from '../user_track';
import { UserTrackController, type UserTrackPageDelegate } from './user_track_controller';

/**
 * For a page whose owner alone knows when it is active. The delegate's parameters are common to all
 * that its tracker sends, and each entry can have some of its own.
 */
export class CustomPageUserTrackController extends UserTrackController {
  constructor(delegate: UserTrackPageDelegate) {
    super(delegate);
    this.userTrack.common = delegate.params ?? {};
  }

  override setActive(isActive: boolean, { extParams }: { extParams?: UserTrackParams } = {}) {
    this.activate(isActive, extParams);
  }
}
