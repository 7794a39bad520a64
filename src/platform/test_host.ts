import type { HostPort } from './channels/host_port';
import { host, Messenger } from './channels/messenger';

/**
 * Connects the app to a host that the test plays: it answers and calls over the messenger that it
 * gets. Texts travel by `setTimeout`, which fake timers move, as they don't move message ports.
 */
export function connectTestHost(): Messenger {
  const testHost = new Messenger();
  const [appPort, hostPort] = createPorts();
  testHost.connect(hostPort);
  host.connect(appPort);
  return testHost;
}

/** The two ends of a line. */
export function createPorts(): [HostPort, HostPort] {
  const receivers: ((text: string) => void)[] = [];
  const createPort = (own: number, other: number): HostPort => ({
    post: (text) => void setTimeout(() => receivers[other]?.(text)),
    listen: (receive) => {
      receivers[own] = receive;
    },
  });
  return [createPort(0, 1), createPort(1, 0)];
}
