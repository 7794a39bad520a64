import {
  MomentQueueActiveState,
  type QueueState,
  SwitchCode,
} from '../../moments/queue/queue_state';

/** What the backup of a family is doing, as its page shows it. */
export type UploadStatus =
  | 'NOCONTENT'
  | 'SCANING'
  | 'SCANDETECT'
  | 'PROCESSING'
  | 'WAITFAILCONFIRM'
  | 'UPLOADCOMPLETE'
  | 'DISCONNECT'
  | 'PAUSE';

/** By the states of a family's backup run. */
export const statusByQueueState: Readonly<Record<QueueState, UploadStatus>> = {
  [MomentQueueActiveState.processing]: 'PROCESSING',
  [MomentQueueActiveState.waitFailConfirm]: 'WAITFAILCONFIRM',
  [MomentQueueActiveState.finished]: 'UPLOADCOMPLETE',
  [SwitchCode.mobileNetwork]: 'PAUSE',
  [SwitchCode.noNetwork]: 'DISCONNECT',
  [SwitchCode.scanning]: 'SCANDETECT',
  [SwitchCode.inBackground]: 'SCANDETECT',
  [SwitchCode.inserting]: 'SCANDETECT',
};
