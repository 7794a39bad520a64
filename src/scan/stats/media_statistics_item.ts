import type { MediaItem } from '../../moments/media/media_item';
import { toDoubleText } from '../../shell/utils/value_text';
import { DetectConfig } from '../detect_config';

/** What a scan has made of one media. Costs are in seconds. */
export class MediaStatisticsItem {
  readonly path: string;
  readonly dateAdded: number;
  /** Whether it lies where a test gallery has what shows no child. */
  readonly isNoKid: boolean;
  readonly isBaby: boolean;
  /** Whether the model has looked at it. Otherwise the fields after it tell nothing. */
  readonly isDetected: boolean;
  readonly prob: number = 0;
  readonly kpxCost: number = 0;
  readonly kpxDecodeCost: number = 0;
  readonly kpxTotalCost: number = 0;
  readonly frameIndex: number = 0;
  readonly mediaResolution: string = '';
  readonly kpxResolution: string = '';
  readonly detectDetail: string = '';
  /** What has decided. */
  readonly method: string;

  constructor(
    readonly mediaItem: MediaItem,
    /** From the start of its detection to its result. */
    readonly cost: number,
  ) {
    const { path = '', dateAdded = 0, babyProd, isBaby, isPolicyBaby } = mediaItem;
    this.path = path;
    this.dateAdded = dateAdded;
    this.isNoKid = path.includes('no_kid');
    this.isBaby = isBaby;
    this.isDetected = babyProd >= 0 && !isPolicyBaby;
    if (!this.isDetected) {
      this.method = babyProd < 0 ? `丢弃-${toDoubleText(babyProd)}` : '3秒传递';
      return;
    }
    this.method = DetectConfig.currentModelTypeName();
    this.prob = babyProd;
    this.kpxCost = mediaItem.detectCost / 1000;
    this.kpxDecodeCost = mediaItem.decodeCost / 1000;
    this.kpxTotalCost = mediaItem.totalCost / 1000;
    this.frameIndex = mediaItem.detectIndex;
    this.mediaResolution = `${mediaItem.width}x${mediaItem.height}`;
    this.kpxResolution = mediaItem.decodeResolution;
    this.detectDetail = mediaItem.detectDetail;
  }
}
