/*
 * Shows a network picture and a text as one button. `onTap` also runs without a tap, when the
 * network is back.
 */
import { assetUrl } from '../asset_url';
import { NoContentWidget } from './no_content_widget';
import { useNetworkReturn } from './use_network_return';

interface NetworkErrorWidgetProps {
  text: string;
  onTap: () => void;
}

/** Stands for a list that the network has kept back. */
export function NetworkErrorWidget({ text, onTap }: NetworkErrorWidgetProps) {
  useNetworkReturn(onTap);
  const url = assetUrl('images/network.png', 'jux_ui_kit');
  const icon = <img src={url} width={200} height={140} alt="" />;
  return <NoContentWidget icon={icon} text={text} onTap={onTap} />;
}
