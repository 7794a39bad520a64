/*
 * Adds up the increments that arrive from the host through the event bus and shows the sum. In the
 * other direction, the button emits an event with a text.
 */
import { useEffect, useState } from 'react';
import { eventBus } from '../events/event_bus';
import styles from './test_page.module.css';

/** For trying by hand how events pass between the host and the app. */
export function TestPage() {
  const [count, setCount] = useState(0);
  useEffect(() => {
    // What `on` returns serves React as the cleanup of this effect.
    return eventBus.on('msg_test_flarn', (data) => {
      const increment = data?.key_increment;
      // Increments of 2 and 3 give 5, while 1.5 or "2" changes nothing.
      if (Number.isInteger(increment)) setCount((current) => current + Number(increment));
    });
  }, []);

  return (
    <div className={styles.page}>
      <header className={styles.bar}>
        <h1>TestPage3</h1>
      </header>
      <main className={styles.content}>
        <p>Get Native Event: {count}</p>
        <button type="button" className={styles.button} onClick={sendEvent}>
          Sent Event to Native
        </button>
      </main>
    </div>
  );
}

function sendEvent() {
  eventBus.emit('msg_test_native', { key_toast: 'Event from Flarn' });
}
