import ExifReader, { type ExpandedTags } from 'exifreader';
import { BlobSource, Input, MP4, QTFF, WEBM } from 'mediabunny';
import { MediaType } from '../../src/platform/host_api/gallery_channel';
import { decodePhoto } from './decode_photo';
import type { GalleryMedia } from './gallery_media';

/** What a photo or video tells of itself. */
export type FileFacts = Pick<
  GalleryMedia,
  | 'mediaType'
  | 'mimeType'
  | 'width'
  | 'height'
  | 'duration'
  | 'dateTaken'
  | 'orientation'
  | 'latitude'
  | 'longitude'
>;

/** Fails for a file that isn't what it should be. */
export function readFile(file: File, isPhoto: boolean): Promise<FileFacts> {
  return isPhoto ? readPhoto(file) : readVideo(file);
}

/** How far a picture has to be turned to the right, by its EXIF orientation. */
const degrees: Record<number, number> = { 3: 180, 4: 180, 5: 90, 6: 90, 7: 270, 8: 270 };

async function readPhoto(file: File): Promise<FileFacts> {
  // Fails for a picture that has none.
  const tags = await ExifReader.load(file, { expanded: true }).catch((): ExpandedTags => ({}));
  const turn = degrees[tags.exif?.Orientation?.value ?? 1] ?? 0;
  return {
    mediaType: MediaType.photo,
    mimeType: getType(file, tags),
    ...(await measurePhoto(file, tags, turn % 180 !== 0)),
    dateTaken: readDate(tags) ?? file.lastModified,
    orientation: turn,
    latitude: tags.gps?.Latitude,
    longitude: tags.gps?.Longitude,
  };
}

/** Some computers take a HEIC file for its elder kin. */
function getType(file: File, tags: ExpandedTags) {
  const type = tags.file?.FileType?.value;
  return type ? `image/${type}` : file.type || 'image/jpeg';
}

/** The size of the upright picture. */
async function measurePhoto(file: File, tags: ExpandedTags, isTurned: boolean) {
  try {
    const { width, height } = await decodePhoto(file);
    return { width, height };
  } catch (error) {
    // The browser can't show the HEIC files of an iPhone. They are part of its gallery all the same.
    const width = tags.file?.['Image Width']?.value;
    const height = tags.file?.['Image Height']?.value;
    if (!width || !height) throw error;
    return isTurned ? { width: height, height: width } : { width, height };
  }
}

/** Written like "2024:05:12 10:15:00", by the clock of the place. */
function readDate({ exif }: ExpandedTags) {
  const [text = ''] =
    (exif?.DateTimeOriginal ?? exif?.DateTimeDigitized ?? exif?.DateTime)?.value ?? [];
  const [zone = ''] = (exif?.OffsetTimeOriginal ?? exif?.OffsetTimeDigitized)?.value ?? [];
  const [date = '', time = ''] = text.split(' ');
  return Date.parse(`${date.replaceAll(':', '-')}T${time}${zone}`) || undefined;
}

async function readVideo(file: File): Promise<FileFacts> {
  using input = new Input({ source: new BlobSource(file), formats: [MP4, QTFF, WEBM] });
  const track = await input.getPrimaryVideoTrack();
  if (!track) throw new Error(`"${file.name}" is no video`);
  const { creationTime } = await input.getMetadataTags();
  return {
    mediaType: MediaType.video,
    mimeType: file.type || 'video/mp4',
    width: await track.getDisplayWidth(),
    height: await track.getDisplayHeight(),
    duration: Math.round((await input.computeDuration()) * 1000),
    dateTaken: creationTime?.getTime() ?? file.lastModified,
  };
}
