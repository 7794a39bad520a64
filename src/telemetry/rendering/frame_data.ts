import { BaseData, BaseUploadData } from '../monitor/base_data';

/** One measured frame. */
export class FrameData extends BaseData {
  constructor(
    /** In microseconds. */
    readonly frameDrawTime: number,
    /** How far the page was scrolled in the end, in pixels; -1 where nothing scrolls. */
    readonly scrollOffset: number,
  ) {
    super();
  }
}

/** A frame that took far too long. */
export class JankData extends BaseData {
  /** `jankTime` is in microseconds. */
  constructor(readonly jankTime: number) {
    super();
  }
}

/** How smooth the frames of about a second were. */
export class FpsUploadData extends BaseUploadData {
  constructor(
    readonly avgFps: number,
    readonly isScroll: boolean,
  ) {
    super();
  }
}

/** A run of slow frames, and how far the page was scrolled in its first and last one. */
export class JankUploadData extends BaseUploadData {
  constructor(
    readonly fps: number,
    readonly startOffset: number,
    readonly endOffset: number,
  ) {
    super();
  }
}
