import { ChangeNotifier } from '../../src/platform/change_notifier';
import { files } from '../../src/platform/files';
import { MediaType } from '../../src/platform/host_api/gallery_channel';
import { storage } from '../storage';
import { fitInto, type GalleryMedia } from './gallery_media';
import { LazyList } from './lazy_list';
import { deleteMade, makeForUpload, openOrMake } from './made_files';
import { askPainter, askUploadPainter, type Painter } from './painter';
import type { FileFacts } from './read_file';
import { cameraFolder, createChildPhoto, createSamples, lastSampleId } from './samples';

interface KeptValues {
  /** The samples are older. */
  readonly firstStart: number;
  /** How many samples there are, without the deleted ones. */
  readonly sampleCount: number;
  readonly deletedIds: readonly number[];
  /** What has come to the samples. */
  readonly added: readonly GalleryMedia[];
  readonly lastId: number;
}

/** The phone's photos and videos. A sample's file is drawn when somebody first needs it. */
export class Gallery extends ChangeNotifier<void> {
  #kept: KeptValues;
  #medias: LazyList<GalleryMedia>;
  /** Completes once the app has all files that it has asked for until now. */
  provided: Promise<unknown> = Promise.resolve();

  constructor() {
    super();
    this.#kept = storage.read<KeptValues>('gallery') ?? {
      firstStart: Date.now(),
      sampleCount: 300,
      deletedIds: [],
      added: [],
      lastId: lastSampleId,
    };
    this.#medias = new LazyList(listMedias(this.#kept));
    storage.write('gallery', this.#kept);
    storage.follow<KeptValues>('gallery', (values) => values && this.#take(values));
  }

  get count() {
    return this.#kept.sampleCount + this.#kept.added.length;
  }

  /** The newest first. After a change it is another list. */
  get medias() {
    return this.#medias;
  }

  /** By the path of Android, the local identifier of iOS, or the number that both begin with. */
  find(key: string) {
    const id = Number.parseInt(key, 10);
    for (const media of this.medias) if (media.path === key || media.id === id) return media;
  }

  /** Always the same bytes. Fails when the media is gone. */
  getFile(media: GalleryMedia) {
    return this.#openFile(media, askPainter);
  }

  /**
   * The same for an upload. A photo that is drawn for it isn't kept, or a backup would fill the disk.
   * A video is: it would get other bytes the next time, and the server may have half of it.
   */
  getFileToSend(media: GalleryMedia) {
    return makeForUpload<Blob>(async () => {
      if (!media.motif || media.mediaType === MediaType.video) {
        return this.#openFile(media, askUploadPainter);
      }
      this.#check(media);
      return files.open(media.path).catch(() => drawFile(media, askUploadPainter));
    });
  }

  /** A video's cover picture for an upload. */
  getCoverToSend(video: GalleryMedia) {
    const longestSide = Math.max(video.width, video.height);
    return makeForUpload(() => this.#drawPicture(video, longestSide, askUploadPainter));
  }

  /** A picture of a photo or video, of which no side is longer than that. */
  drawPicture(media: GalleryMedia, longestSide: number) {
    return this.#drawPicture(media, longestSide, askPainter);
  }

  async #openFile(media: GalleryMedia, ask: Painter): Promise<File> {
    this.#check(media);
    if (!media.motif) return files.open(media.path);
    return openOrMake(media.path, () => drawFile(media, ask));
  }

  /** If there is such a media, its file lies in the tree after that. */
  async provide(path: string) {
    const media = this.find(path);
    const file = media && this.getFile(media).catch(() => undefined);
    this.provided = Promise.all([this.provided, file]).then(() => {});
    await file;
  }

  /** Brings older samples, or takes the oldest ones away, and only then what has come to them. */
  async setCount(count: number) {
    const others = this.#kept.added.toSorted(compareAge);
    const added = others.slice(0, count);
    this.#change({ added, sampleCount: count - added.length });
    for (const { path } of others.slice(count)) await deleteMade(path);
  }

  takeChildPhotos(count: number) {
    const now = Date.now();
    const firstId = this.#kept.lastId + 1;
    this.#add(
      Array.from({ length: count }, (_, index) =>
        createChildPhoto(firstId + index, now - (count - 1 - index) * 4000),
      ),
    );
  }

  /** Takes in a photo or video from the computer, as if the phone had taken it then and there. */
  async importFile(file: File) {
    const facts = await askPainter('readFile', file, !file.type.startsWith('video/'));
    // The browser's file system takes no backslash in a name.
    const name = file.name.replaceAll('\\', '_');
    const path = `${cameraFolder}/${file.lastModified}_${name}`;
    await files.write(path, file);
    this.#addFile(path, facts);
  }

  /** Takes in a file of the phone, which stays where it is. */
  async addFile(path: string, isPhoto: boolean) {
    const file = await files.open(path);
    this.#addFile(path, await askPainter('readFile', file, isPhoto));
  }

  async deleteNewest(count: number) {
    const gone = this.medias.slice(0, count);
    const goneIds = new Set(gone.map(({ id }) => id));
    const goneSamples = [...goneIds].filter((id) => id <= lastSampleId);
    const { sampleCount, deletedIds, added } = this.#kept;
    this.#change({
      sampleCount: sampleCount - goneSamples.length,
      deletedIds: [...deletedIds, ...goneSamples],
      added: added.filter(({ id }) => !goneIds.has(id)),
    });
    for (const { path } of gone) await deleteMade(path);
  }

  #addFile(path: string, facts: FileFacts) {
    const id = this.#kept.lastId + 1;
    // The clock of a camera may be ahead, and not only by its time zone.
    const isAhead = facts.dateTaken > Date.now() + 86_400_000;
    const dateAdded = isAhead ? Date.now() : facts.dateTaken;
    const dateModified = dateAdded;
    this.#add([{ ...facts, id, path, dateAdded, dateModified, babyProbability: 0.9 }]);
  }

  /** A file that is there already is listed anew. */
  #add(medias: readonly GalleryMedia[]) {
    const { added, lastId } = this.#kept;
    const others = added.filter(({ path }) => !medias.some((media) => media.path === path));
    this.#change({ added: [...others, ...medias], lastId: lastId + medias.length });
  }

  async #drawPicture(media: GalleryMedia, longestSide: number, ask: Painter): Promise<Blob> {
    this.#check(media);
    if (media.motif) return ask('drawPicture', media, longestSide);
    return ask('shrinkFile', media, await files.open(media.path), longestSide);
  }

  #check({ path }: GalleryMedia) {
    if (!this.find(path)) throw new Error(`The phone no longer has "${path}"`);
  }

  #change(values: Partial<KeptValues>) {
    this.#take({ ...this.#kept, ...values });
    storage.write('gallery', this.#kept);
  }

  #take(values: KeptValues) {
    this.#kept = values;
    this.#medias = new LazyList(listMedias(values));
    this.notify();
  }
}

function drawFile(media: GalleryMedia, ask: Painter) {
  return ask(media.mediaType === MediaType.photo ? 'drawPhoto' : 'drawVideo', {
    ...media,
    // Whoever doesn't look at the pictures saves much time with small ones.
    ...fitInto(media, storage.read<number>('fileSize') ?? Infinity),
  });
}

/** The newest first. */
const compareAge = (a: GalleryMedia, b: GalleryMedia) => b.dateAdded - a.dateAdded || b.id - a.id;

/** The newest first. */
function* listMedias({ firstStart, sampleCount, deletedIds, added }: KeptValues) {
  const deleted = new Set(deletedIds);
  const others = added.toSorted(compareAge);
  let left = sampleCount;
  for (const sample of createSamples(firstStart)) {
    if (left === 0) break;
    if (deleted.has(sample.id)) continue;
    while (others[0] && others[0].dateAdded >= sample.dateAdded) yield* others.splice(0, 1);
    yield sample;
    left--;
  }
  yield* others;
}
