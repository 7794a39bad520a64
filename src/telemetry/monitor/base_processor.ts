import type { BaseData } from './base_data';
import { type DataType, performanceDataCenter } from './performance_data_center';

/** Turns single measurements into data to report. */
export abstract class BaseProcessor {
  constructor() {
    performanceDataCenter.registerProcessor(this, this.subscribedDataList());
  }

  abstract subscribedDataList(): readonly DataType[];
  abstract process(data: BaseData): void;
}
