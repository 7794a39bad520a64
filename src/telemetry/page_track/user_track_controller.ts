import { lifecycle } from '../../platform/lifecycle';
import { UserTrack, type UserTrackParams } from '../user_track';

/** How the host's tracker knows a page. */
export interface UserTrackPageDelegate {
  /** The first of the position codes, the application's. The app's own is "kirn". */
  readonly spmAPoint?: string;
  /** The second, the page's. */
  readonly spmBPoint: string;
  readonly pageName: string;
  /** Go out with each entry of the page, as they are then. */
  readonly params?: UserTrackParams;
}

/** A tracker for what is tapped on a page, under the same codes as its entries. */
export function createUserTrack(
  { spmAPoint = 'kirn', spmBPoint, pageName }: UserTrackPageDelegate,
  common?: UserTrackParams,
) {
  return new UserTrack(spmAPoint, { spmb: spmBPoint, pageName, common });
}

/** Reports one page while it is active: its entry, and when the app leaves it or comes back to it. */
export class UserTrackController {
  readonly userTrack: UserTrack;
  #unfollow: (() => void) | undefined;

  constructor(public delegate: UserTrackPageDelegate) {
    this.userTrack = createUserTrack(delegate);
  }

  get isActive() {
    return this.#unfollow !== undefined;
  }

  /** Each activation is an entry. A page that goes is made inactive. */
  setActive(isActive: boolean) {
    this.activate(isActive, this.delegate.params);
  }

  protected activate(isActive: boolean, params: UserTrackParams | undefined) {
    this.#unfollow?.();
    this.#unfollow = undefined;
    if (!isActive) return;
    this.#unfollow = lifecycle.subscribe((state) => {
      if (state === 'paused') this.userTrack.pageDisAppear();
      if (state === 'resumed') this.userTrack.pageAppear();
    });
    this.userTrack.launch({ params });
  }
}
