import { wrapMessagePort } from './host_port';
import { Messenger } from './messenger';

/**
 * Both ends of a line for a component that draws in the page and so can't be native: the app calls
 * it as it calls the host, and its answers come in a later turn too.
 */
export function createPageLine() {
  const { port1, port2 } = new MessageChannel();
  const [app, component] = [new Messenger(), new Messenger()];
  app.connect(wrapMessagePort(port1));
  component.connect(wrapMessagePort(port2));
  return { app, component };
}
