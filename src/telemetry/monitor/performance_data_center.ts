/*
 * Passes each datum to the uploaders and processors registered for its exact class, and stores it
 * if there are none. Data is handed out once, at the push, so whoever registers later has to pull
 * what was stored before.
 */
import type { BaseData, BaseUploadData } from './base_data';
import type { BaseProcessor } from './base_processor';
import type { BaseUploader } from './base_uploader';
import { Receivers } from './receivers';

export type DataType<Data extends BaseData = BaseData> = abstract new (...args: never[]) => Data;

/** Hands on what is measured, and keeps until the next page what nobody takes. */
export class PerformanceDataCenter {
  readonly #data = new Map<unknown, BaseData[]>();
  readonly #processors = new Receivers<BaseProcessor>();
  readonly #uploaders = new Receivers<BaseUploader>();

  push(datum: BaseData) {
    const uploaders = [...this.#uploaders.get(datum)];
    // Both lists are copied before anyone is called, so a receiver that registers during the calls
    // doesn't get this datum.
    const processors = [...this.#processors.get(datum)];
    for (const uploader of uploaders) uploader.upload(datum as BaseUploadData);
    for (const processor of processors) processor.process(datum);
    if (uploaders.length + processors.length > 0) return;
    const stored = this.#data.get(datum.constructor);
    if (stored) stored.push(datum);
    else this.#data.set(datum.constructor, [datum]);
  }

  /** The data of one class that nobody has taken, the oldest first. */
  pull<Data extends BaseData>(type: DataType<Data>): readonly Data[] {
    // This is the stored array itself: it grows with later pushes, and pulling removes nothing.
    return (this.#data.get(type) ?? []) as Data[];
  }

  registerProcessor(processor: BaseProcessor, types: readonly DataType[]) {
    this.#processors.add(processor, types);
  }

  registerUploader(uploader: BaseUploader, types: readonly DataType[]) {
    this.#uploaders.add(uploader, types);
  }

  /** Forgets all data. */
  clear() {
    // Emptied in place, so a list that was pulled earlier becomes empty too.
    for (const stored of this.#data.values()) stored.length = 0;
  }
}

export const performanceDataCenter = new PerformanceDataCenter();
