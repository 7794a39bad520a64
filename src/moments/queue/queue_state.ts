/** How a family's backup run stands. Its row in the database keeps it. */
export const MomentQueueActiveState = {
  processing: 0,
  /** Ended with failures, which the user may have tried again. */
  waitFailConfirm: 1,
  finished: 2,
} as const;

export type MomentQueueActiveState =
  (typeof MomentQueueActiveState)[keyof typeof MomentQueueActiveState];

/** Whether uploads may run, or why they rest. */
export const SwitchCode = {
  running: 0,
  mobileNetwork: 3,
  noNetwork: 4,
  scanning: 5,
  inBackground: 6,
  inserting: 7,
} as const;

export type SwitchCode = (typeof SwitchCode)[keyof typeof SwitchCode];

/** What pages show of a family's backup: the state of its run, or why one that isn't over rests. */
export type QueueState = MomentQueueActiveState | SwitchCode;

/** How far a moment is in its family's run. */
export const MomentUploadState = {
  notQueued: -666,
  /** Some files have failed, and none is on its way. */
  failed: -1,
  waiting: 0,
  uploading: 1,
  done: 3,
} as const;
