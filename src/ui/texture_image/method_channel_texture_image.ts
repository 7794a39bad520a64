import { EventChannel } from '../../platform/channels/event_channel';
import { MethodChannel } from '../../platform/channels/method_channel';
import { TextureComponent } from '../../platform/texture_component';
import { integer } from '../../toolkit/record';
import { assetUrl } from '../asset_url';
import type { DataSource } from './data_source';
import { type ImageEvent, readImageEvent } from './image_event';

/** The texture component as the app calls it. */
class MethodChannelTextureImage {
  readonly #component = new TextureComponent(assetUrl);
  readonly #channel = new MethodChannel('flarn.jux/textureImage', this.#component.messenger);

  constructor() {
    void this.#channel.invokeMethod('init');
  }

  /** Gives the new texture's id. */
  async create(dataSource: DataSource) {
    const { textureId } = await this.#channel.invokeMethod('create', describe(dataSource));
    return integer('textureId').read(textureId);
  }

  async repaint(textureId: number, dataSource: DataSource) {
    await this.#channel.invokeMethod('repaint', {
      textureId,
      dataSource: describe(dataSource),
    });
  }

  async dispose(textureId: number) {
    await this.#channel.invokeMethod('dispose', { textureId });
  }

  async clearCache() {
    await this.#channel.invokeMethod('clearCache');
  }

  /** What an `img` shows the texture from, once its picture is loaded. */
  getAddress(textureId: number) {
    return this.#component.getAddress(textureId);
  }

  /** Hears of the texture until the returned function is called. */
  imageEventsFor(
    textureId: number,
    onEvent: (event: ImageEvent) => void,
    onError: (error: unknown) => void,
  ) {
    const name = `flarn.jux/texture_image/imageEvents${textureId}` as const;
    const channel = new EventChannel(name, this.#component.messenger);
    return channel.listen((message) => onEvent(readImageEvent(message)), onError);
  }
}

/** Without the type, which shows in the keys. */
function describe({ type: _, ...source }: DataSource) {
  const { targetWidth = null, targetHeight = null } = source;
  return { ...source, targetWidth, targetHeight };
}

export const methodChannelTextureImage = new MethodChannelTextureImage();
