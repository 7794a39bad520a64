/** The one line between the app and its host. It carries texts, as the web view of a phone does. */
export interface HostPort {
  post(text: string): void;
  /** Hands over each text that comes in, always in a turn of its own. */
  listen(receive: (text: string) => void): void;
}

/** What the app posts to its host, with the port on which the two then talk. */
export const portOffer = 'host-port';

/**
 * The app's port to the page whose frame it runs in. Without one the offer stays on its own page, where
 * a native host's script takes it.
 */
export function openHostPort(): HostPort {
  const { port1, port2 } = new MessageChannel();
  window.parent.postMessage(portOffer, location.origin, [port2]);
  return wrapMessagePort(port1);
}

export function wrapMessagePort(port: MessagePort): HostPort {
  return {
    post: (text) => port.postMessage(text),
    listen: (receive) => {
      port.onmessage = (event) => receive(event.data);
    },
  };
}
