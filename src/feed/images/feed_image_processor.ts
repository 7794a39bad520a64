import { ZQImageProcessor } from './zq_image_processor';
import { ZQPALImageProcessor } from './zqpal_image_processor';

export const FeedImageProcessor = {
  /** Where feeds load a picture from. Those of the main image service they show as they are. */
  process(url: string, size: { width?: number; height?: number }) {
    return ZQImageProcessor.isProcessUrl(url) ? url : ZQPALImageProcessor.process(url, size);
  },
};
