import { MediasModel } from '../../moments/stores/medias_model';

/** What the last daily scan has found for each family, until the next one. */
export const dailyFinds = new MediasModel('scan_increase');
