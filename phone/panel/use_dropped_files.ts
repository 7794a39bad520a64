import { useEffect } from 'react';

/** Takes the files that somebody drags from the computer onto the page. */
export function useDroppedFiles(onDrop: (files: File[]) => void) {
  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    const hold = (event: DragEvent) => {
      if (!event.dataTransfer?.types.includes('Files')) return;
      event.preventDefault();
      // The frames would take what is dropped onto them.
      setReachable(false);
    };
    const leave = ({ relatedTarget }: DragEvent) => {
      if (!relatedTarget) setReachable(true);
    };
    const drop = (event: DragEvent) => {
      event.preventDefault();
      setReachable(true);
      onDrop([...(event.dataTransfer?.files ?? [])]);
    };
    addEventListener('dragover', hold, { signal });
    addEventListener('dragleave', leave, { signal });
    addEventListener('drop', drop, { signal });
    return () => listening.abort();
  }, [onDrop]);
}

function setReachable(isReachable: boolean) {
  for (const frame of document.querySelectorAll('iframe')) {
    frame.style.pointerEvents = isReachable ? '' : 'none';
  }
}
