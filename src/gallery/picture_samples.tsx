/*
 * Shows avatars, network images and textures in several shapes, followed by the samples from the
 * phone's album. The fixed pictures are packaged with the app, and a small provider class at the
 * end feeds the texture samples, once for each way of fitting.
 */
import { assetUrl } from '../ui/asset_url';
import { VogCircleAvatar } from '../ui/images/vog_circle_avatar';
import { VogNetworkImage } from '../ui/images/vog_network_image';
import { type DataSource, sourceIn } from '../ui/texture_image/data_source';
import { TextureImage } from '../ui/texture_image/texture_image';
import { TextureImageProvider } from '../ui/texture_image/texture_image_provider';
import { MediaSamples } from './media_samples';
import { Sample, Samples } from './sample';
import styles from './state_samples.module.css';

const avatar = assetUrl('assets/avatar/mother.png', 'vog_invitation');
const picture = assetUrl('assets/welcome.png', 'user');

export function PictureSamples() {
  // The last avatar and the last network image get no url, which shows what stands in for a
  // missing picture.
  return (
    <Samples title="图片">
      <Sample name="VogCircleAvatar">
        <div className={styles.row}>
          <VogCircleAvatar size={80} url={avatar} imageSize={200} />
          <VogCircleAvatar size={48} url={avatar} imageSize={100} />
          <VogCircleAvatar size={48} imageSize={100} />
        </div>
      </Sample>
      <Sample name="VogNetworkImage">
        <div className={styles.row}>
          <VogNetworkImage url={picture} width={56} height={56} radius={4} />
          <VogNetworkImage url={picture} width={120} height={56} radius={4} />
          <VogNetworkImage width={56} height={56} radius={4} />
        </div>
      </Sample>
      <Sample name="TextureImage">
        <div className={styles.row}>
          <TextureImage provider={new SampleProvider()} width={96} height={96} fit="contain" />
          <TextureImage provider={new SampleProvider()} width={96} height={96} fit="cover" />
        </div>
      </Sample>
      <MediaSamples />
    </Samples>
  );
}

/** Always the same packaged picture. */
class SampleProvider extends TextureImageProvider {
  readonly type = 'asset';
  /**
   * Has to stand before key, since fields are set in order and key reads it. Providers made in
   * later renders thus have the same key.
   */
  readonly uri = 'welcome';
  readonly key = this.uri;

  /**
   * Gives a description of the asset, not its bytes.
   */
  async dataSourceFromProvider(): Promise<DataSource> {
    return { type: 'asset', asset: 'assets/welcome.png', package: 'user', blendMode: sourceIn };
  }
}
