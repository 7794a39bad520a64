/*
 * Carries an error of any type, its stack if there is one, and the kind it counts as.
 */
import { BaseUploadData } from '../monitor/base_data';
import type { ExceptionType } from '../monitor/base_event';

/** Something that has gone wrong. */
export class ExceptionUploadData extends BaseUploadData {
  constructor(
    readonly error: unknown,
    readonly errorStack: string | undefined,
    readonly errorType: ExceptionType,
  ) {
    super();
  }
}
