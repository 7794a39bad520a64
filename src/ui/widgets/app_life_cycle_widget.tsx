import { type ReactNode, useEffect, useEffectEvent } from 'react';
import type { LifecycleState } from '../../platform/host_api/phone_channel';
import { lifecycle } from '../../platform/lifecycle';

interface AppLifeCycleWidgetProps {
  onStateChange: (state: LifecycleState) => void;
  children: ReactNode;
}

/** Tells of the app's way to the background and back for as long as its content is shown. */
export function AppLifeCycleWidget({ onStateChange, children }: AppLifeCycleWidgetProps) {
  const tell = useEffectEvent(onStateChange);
  useEffect(() => lifecycle.subscribe((state) => tell(state)), []);
  return children;
}
