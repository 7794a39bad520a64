import { type ReactNode, useEffect, useState } from 'react';
import { ErrorBoundary } from './error_boundary';

interface SeparateView {
  readonly id: number;
  readonly view: ReactNode;
}

/**
 * Draws views that can't harm one another. Each one's boundary outlives it by a turn: React hands an
 * error of a view's clean-up to what is still there, and would else take everything down.
 */
export function SeparateViews({ views }: { views: readonly SeparateView[] }) {
  const [kept, setKept] = useState(views);
  const gone = kept.filter(({ id }) => !views.some((view) => view.id === id));
  const all = [...views, ...gone.map(({ id }) => ({ id, view: null }))];
  if (all.length > kept.length) setKept(all);

  useEffect(() => {
    const timer = setTimeout(() => setKept(views));
    return () => clearTimeout(timer);
  }, [views]);

  return all.map(({ id, view }) => <ErrorBoundary key={id}>{view}</ErrorBoundary>);
}
