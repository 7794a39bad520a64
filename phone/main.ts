import { portOffer, wrapMessagePort } from '../src/platform/channels/host_port';
import { Messenger } from '../src/platform/channels/messenger';
import { MethodChannel } from '../src/platform/channels/method_channel';

const screen = document.querySelector('iframe');
const app = new Messenger();
const host = new MethodChannel('host', app);

addEventListener('message', ({ source, origin, data, ports: [port] }) => {
  if (source !== screen?.contentWindow || origin !== location.origin) return;
  if (data === portOffer && port) app.connect(wrapMessagePort(port));
});
document.querySelector('#back')?.addEventListener('click', () => {
  // Before the app is there, the key does nothing.
  host.invokeMethod('back').catch(() => {});
});

// Only now, so that the app finds its phone listening.
if (screen) screen.src = '/app.html';
