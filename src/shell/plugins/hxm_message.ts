import { flag, integer, record, text } from '../../toolkit/record';

/** One message of the push platform. */
export class HxmMessage extends record({
  channelId: text('channelId'),
  pushId: text('pushId'),
  appId: text('appId'),
  data: text('data'),
  isSorted: flag('isSorted'),
  seq: integer('seq'),
}) {
  override toString() {
    const fields = Object.entries(this.toJson()).map(([key, value]) => `${key}: ${value}`);
    return `HxmMessage{${fields.join(', ')}}`;
  }
}
