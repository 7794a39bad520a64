import { device } from '../platform/device';

/** An iPhone would zoom in on small text fields that get the focus, and stay so. */
export function keepZoom() {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]');
  if (!viewport) return;
  const { content } = viewport;
  const follow = () => {
    // Other phones would forbid their users to zoom for that.
    viewport.content = device.isIos ? `${content}, maximum-scale=1` : content;
  };
  device.subscribe(follow);
  follow();
}
