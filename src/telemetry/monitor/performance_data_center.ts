import { type BaseData, BaseUploadData } from './base_data';
import type { BaseProcessor } from './base_processor';
import type { BaseUploader } from './base_uploader';
import { Receivers } from './receivers';

export type DataType<Data extends BaseData = BaseData> = abstract new (...args: never[]) => Data;

/** Keeps what is measured until the next page, and hands it on to be processed or reported. */
export class PerformanceDataCenter {
  readonly #data = new Map<unknown, BaseData[]>();
  readonly #processors = new Receivers<BaseProcessor>();
  readonly #uploaders = new Receivers<BaseUploader>();

  push(datum: BaseData) {
    const stored = this.#data.get(datum.constructor);
    if (stored) stored.push(datum);
    else this.#data.set(datum.constructor, [datum]);

    if (datum instanceof BaseUploadData) {
      for (const uploader of this.#uploaders.get(datum)) uploader.upload(datum);
    } else {
      for (const processor of this.#processors.get(datum)) processor.process(datum);
    }
  }

  /** The data of one class, the oldest first. */
  pull<Data extends BaseData>(type: DataType<Data>): readonly Data[] {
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
    for (const stored of this.#data.values()) stored.length = 0;
  }
}

export const performanceDataCenter = new PerformanceDataCenter();
