import { useEffect, useState } from 'react';
import { UploadState } from '../../src/platform/host_api/upload_channel';
import type { UploadRecord } from '../uploader/upload_record';
import type { Uploader } from '../uploader/uploader';
import styles from './event_list.module.css';

const limit = 100;

const stateNames = {
  [UploadState.Created]: 'waiting',
  [UploadState.Started]: 'started',
  [UploadState.Pending]: 'held back',
  [UploadState.Uploaded]: 'done',
  [UploadState.Failed]: 'failed',
};

/** Follows the files on their way to the server, as long as it is open. */
export function UploadList({ uploader }: { uploader: Uploader }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <details
      className={styles.events}
      onToggle={({ currentTarget }) => setOpen(currentTarget.open)}
    >
      <summary>Uploads</summary>
      {isOpen && <Records uploader={uploader} />}
    </details>
  );
}

function Records({ uploader }: { uploader: Uploader }) {
  const [{ total, records }, setLatest] = useState({ total: 0, records: [] as UploadRecord[] });
  useEffect(() => {
    const read = async () => setLatest(await uploader.getLatest(limit));
    void read();
    return uploader.subscribe(read);
  }, [uploader]);

  if (total === 0) return <p>The app has uploaded nothing yet.</p>;
  return (
    <>
      {total > limit && (
        <p>
          The last {limit} of {total}
        </p>
      )}
      <ol className={styles.list}>
        {records.map((record) => (
          <RecordRow key={record.record_id} record={record} />
        ))}
      </ol>
    </>
  );
}

function RecordRow({ record: { changed_at, request, report } }: { record: UploadRecord }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <li data-kind={report.state === UploadState.Failed ? 'failure' : undefined}>
      <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <time>{new Date(changed_at).toLocaleTimeString('en-GB')}</time>
        <span className={styles.kind}>{stateNames[report.state]}</span>
        <span className={styles.name}>
          {request.local_identity || request.file_path}
          {request.ext_info.is_video_cover && ' (cover)'}
        </span>
      </button>
      {isOpen && <pre>{JSON.stringify(report, null, 2)}</pre>}
    </li>
  );
}
