import type { ReactNode } from 'react';
import type { RefreshStatus } from './refresh_controller';

/**
 * What a page shows above its list while that is pulled and refreshes: a view that moves with the
 * list, or something elsewhere that follows what the header hears.
 */
export interface RefreshHeader {
  /** How far the list stays down while it refreshes. */
  readonly height: number;
  /** How long the list stays there once it is refreshed, in milliseconds. */
  readonly completeDuration: number;
  /** The view above the list. */
  build?(status: RefreshStatus): ReactNode;
  /** Hears how far the list is pulled, with each move. */
  onOffsetChange?(offset: number): void;
  onModeChange?(status: RefreshStatus): void;
  /** The refresh starts once this is done. */
  readyToRefresh?(): Promise<void>;
  /** The list goes back to its top once this is done. */
  endRefresh?(): Promise<void>;
  /** The list is at its top again. */
  resetValue?(): void;
}
