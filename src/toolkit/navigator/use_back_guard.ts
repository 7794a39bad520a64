import { useEffect, useEffectEvent } from 'react';
import { addListener } from '../../platform/listeners';
import type { BackGuard } from './route';
import { useRoute } from './use_route';

/** Asks the guard before the back key closes the view's route. */
export function useBackGuard(guard: BackGuard) {
  const { guards } = useRoute();
  const ask = useEffectEvent(guard);
  useEffect(() => addListener(guards, (mayExit) => ask(mayExit)), [guards]);
}
