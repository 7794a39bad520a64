import type { MomentItem } from './moment_item';

/** One day of moments, as a scan finds them. */
export class DateItem {
  constructor(
    /** The start of the day in epoch milliseconds. */
    readonly date: number,
    readonly moments: MomentItem[] = [],
  ) {}

  /** A copy with the same moments. */
  clone() {
    return new DateItem(this.date, [...this.moments]);
  }
}
