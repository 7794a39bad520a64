import { MethodChannel } from './channels/method_channel';
import { device } from './device';

const channel = new MethodChannel('host');

/** Where a phone keeps files, by its system. */
export const foldersByOs = {
  android: {
    documents: '/documents',
    temporary: '/temporary',
    external: '/storage/emulated/0',
  },
  ios: {
    documents: '/container/Documents',
    temporary: '/container/Library/Caches',
    external: '/media',
  },
};

/** Where an iPhone keeps its copies of the gallery's files, within the app's container. */
export const copiesFolder = '/Library/Caches/brennTemp';

/** Where this phone keeps them. */
export const folders = {
  get documents() {
    return getCurrent().documents;
  },

  get temporary() {
    return getCurrent().temporary;
  },

  /** The storage that all apps share, with the gallery. */
  get external() {
    return getCurrent().external;
  },

  /** The names of what lies in a folder of the external storage. */
  list: (path: string) => channel.invokeMethod('listFolder', { path }),
};

const getCurrent = () => foldersByOs[device.isIos ? 'ios' : 'android'];
