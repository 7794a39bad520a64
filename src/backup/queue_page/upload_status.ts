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
export const statusByQueueState: Readonly<Record<number, UploadStatus>> = {
  0: 'PROCESSING',
  1: 'WAITFAILCONFIRM',
  2: 'UPLOADCOMPLETE',
  3: 'PAUSE',
  4: 'DISCONNECT',
  // It waits for a scan, for the app to come back, or for more moments.
  5: 'SCANDETECT',
  6: 'SCANDETECT',
  7: 'SCANDETECT',
};
