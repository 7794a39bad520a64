import type { BaseUploadData } from './base_data';
import { type DataType, performanceDataCenter } from './performance_data_center';

/** Reports data to whoever collects them. */
export abstract class BaseUploader {
  constructor() {
    performanceDataCenter.registerUploader(this, this.subscribedDataList());
  }

  abstract subscribedDataList(): readonly DataType<BaseUploadData>[];
  abstract upload(data: BaseUploadData): void;
}
