import { useEffect, useEffectEvent } from 'react';
import { network } from '../../platform/network';

/** Tries again once the network is back, for a view that stands for what it has kept back. */
export function useNetworkReturn(retry: (() => void) | undefined) {
  const tryAgain = useEffectEvent(() => retry?.());
  useEffect(() => network.subscribe((state) => state !== 'none' && tryAgain()), []);
}
