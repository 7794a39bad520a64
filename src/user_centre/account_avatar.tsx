import { assetUrl } from '../ui/asset_url';
import { VogCircleAvatar } from '../ui/images/vog_circle_avatar';

/** The picture of the user's account. */
export function AccountAvatar({ url }: { url: string | undefined }) {
  const placeholder = assetUrl('assets/unlogin.png', 'jux_usercenter');
  return <VogCircleAvatar size={80} url={url} imageSize={200} placeholder={placeholder} />;
}
