import { AuthFileFetcher } from '../../shell/network/auth_file_fetcher';
import { assetUrl } from '../../ui/asset_url';
import { VogAvatarUrlHelper } from '../../ui/images/vog_avatar_url_helper';
import type { FamilyItem } from '../family_item';

const size = 48;
const radius = 14;

/** The upper left corners of the kids' circles. Further kids are not shown. */
const placesOfTwo = [
  [0, 10],
  [20, 10],
] as const;
const placesOfThree = [
  [0, 19],
  [10, 1],
  [20, 19],
] as const;

/** A small PNG picture of the family's kids, if there are any. */
export async function getKidThumbData({ kids }: FamilyItem) {
  const avatars = (kids ?? []).flatMap((kid) => (kid ? [kid.avatarUrl] : []));
  if (avatars.length === 0) return undefined;
  if (avatars.length === 1) return encodePicture(await loadAvatar(avatars[0]));
  const { canvas, context } = createCanvas(size, size);
  const places = avatars.length === 2 ? placesOfTwo : placesOfThree;
  for (const [index, [x, y]] of places.entries()) {
    drawCircle(context, await loadAvatar(avatars[index]), x, y);
  }
  return encode(canvas);
}

/** What stands for a kid without a picture, as a PNG. */
export async function getDefaultThumbData() {
  return encodePicture(await loadDefaultAvatar());
}

/** The picture cut to a circle, with a white ring that parts it from those below. */
function drawCircle(
  context: OffscreenCanvasRenderingContext2D,
  picture: CanvasImageSource,
  x: number,
  y: number,
) {
  const circle = new Path2D();
  circle.arc(x + radius, y + radius, radius, 0, 2 * Math.PI);
  context.strokeStyle = 'white';
  context.lineWidth = 3;
  context.stroke(circle);
  context.save();
  context.clip(circle);
  context.drawImage(picture, x, y, 2 * radius, 2 * radius);
  context.restore();
}

/** Whatever is wrong with an avatar, the invitation can go out with the default one. */
async function loadAvatar(url?: string) {
  try {
    const bytes =
      url && (await AuthFileFetcher.loadAsync(VogAvatarUrlHelper.resizeAvatarUrl(url, 100)));
    if (bytes) return await createImageBitmap(new Blob([bytes]));
  } catch (error) {
    console.info(error);
  }
  return loadDefaultAvatar();
}

/** A drawing, which `createImageBitmap` can't read. */
function loadDefaultAvatar() {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('The default avatar is missing'));
    image.src = assetUrl('assets/images/moment_list/default_avatar.png');
  });
}

function encodePicture(picture: ImageBitmap | HTMLImageElement) {
  const { canvas, context } = createCanvas(picture.width, picture.height);
  context.drawImage(picture, 0, 0);
  return encode(canvas);
}

function createCanvas(width: number, height: number) {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('The browser can not draw');
  context.imageSmoothingQuality = 'high';
  return { canvas, context };
}

async function encode(canvas: OffscreenCanvas) {
  const png = await canvas.convertToBlob();
  return new Uint8Array(await png.arrayBuffer());
}
