import { number, record, text } from '../../toolkit/record';

/** What the camera has noted, as the gallery tells it. */
export class ExifInfo extends record({
  orientation: number('orientation'),
  dateTime: text('date_time'),
  gpsLatitude: text('gps_latitude'),
  gpsLongitude: text('gps_longitude'),
  gpsLatitudeRef: text('gps_latitude_ref'),
  gpsLongitudeRef: text('gps_longitude_ref'),
  gpsAltitude: text('gps_altitude'),
  gpsAltitudeRef: text('gps_altitude_ref'),
  gpsProcessingMethod: text('gps_processing_method'),
}) {}
