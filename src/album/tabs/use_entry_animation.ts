import { useEffect, useState } from 'react';
import { eventBus } from '../../shell/events/event_bus';

/** In milliseconds, until the last part has come in. */
const entryTime = 800;

/**
 * The album comes in part by part after the first scan, whose page tells when. Gives how far that is,
 * for the attribute that the styles know.
 */
export function useEntryAnimation() {
  const [entry, setEntry] = useState<'waiting' | 'playing'>();

  useEffect(() => {
    const endings = [
      eventBus.on('EVENT_VOG_INIT_HEADER_ANIMATION', () => setEntry('waiting')),
      eventBus.on('EVENT_VOG_PLAY_HEADER_ANIMATION', () => setEntry((entry) => entry && 'playing')),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, []);

  useEffect(() => {
    if (entry !== 'playing') return;
    const timer = setTimeout(() => setEntry(undefined), entryTime);
    return () => clearTimeout(timer);
  }, [entry]);
  return entry;
}
