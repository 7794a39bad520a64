/*
 * Lists logged events, with the details of each one on request. The list exists only while it is
 * unfolded, so a closed one costs no rendering when events come in. Folding it up also forgets
 * which rows were open.
 */
import { memo, useState } from 'react';
import { useChanges } from '../../src/toolkit/use_changes';
import type { EventLog, LoggedEvent } from '../event_log';
import styles from './event_list.module.css';

/** Follows what the app reports, as long as it is open. */
export function EventList({ log }: { log: EventLog }) {
  // Copies the state of the `details` element, which the browser itself opens and closes.
  const [isOpen, setOpen] = useState(false);
  return (
    <details
      className={styles.events}
      onToggle={({ currentTarget }) => setOpen(currentTarget.open)}
    >
      <summary>Events</summary>
      {isOpen && <Events log={log} />}
    </details>
  );
}

function Events({ log }: { log: EventLog }) {
  const events = useChanges(log, () => log.events);
  if (events.length === 0) return <p>The app has reported nothing yet.</p>;
  return (
    <ol className={styles.list}>
      {events.map((event) => (
        <EventRow key={event.id} event={event} />
      ))}
    </ol>
  );
}

/**
 * `memo` skips rows whose event is still the same object, so a new event doesn't draw the whole
 * list again. An event changed in place would therefore not show. The key by id keeps an open row
 * open when others join the list.
 */
const EventRow = memo(function EventRow({ event }: { event: LoggedEvent }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <li data-kind={event.kind}>
      <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <time>{event.time.toLocaleTimeString('en-GB')}</time>
        <span className={styles.kind}>{event.kind}</span>
        <span className={styles.name}>{event.name}</span>
      </button>
      {isOpen && <pre>{JSON.stringify(event.details, null, 2)}</pre>}
    </li>
  );
});
