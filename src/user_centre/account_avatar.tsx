import { assetUrl } from '../ui/asset_url';
import { VogCircleAvatar } from '../ui/images/vog_circle_avatar';
import { VogNetworkImage } from '../ui/images/vog_network_image';

/** The picture of the user's account, or a drawn face if there is none. */
export function AccountAvatar({ url }: { url: string | undefined }) {
  if (url) return <VogNetworkImage url={url} imageSize={200} width={80} height={80} radius={40} />;
  const face = assetUrl('assets/unlogin.png', 'jux_usercenter');
  return <VogCircleAvatar size={80} imageSize={200} placeholder={face} />;
}
