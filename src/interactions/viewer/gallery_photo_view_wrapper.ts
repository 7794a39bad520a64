import { createElement } from 'react';
import { loadCode } from '../../toolkit/load_code';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { flightTime } from './flight_time';
import type { GalleryConfig, GalleryOptions } from './gallery_config';
import { GalleryController } from './gallery_controller';

/** The viewer moves and fades its parts itself. */
const transition = { keyframes: [{}, {}], duration: flightTime };

/** Shows photos, and pages such as videos, one at a time on the whole screen. */
export const GalleryPhotoViewWrapper = {
  open(initialIndex: number, config: GalleryConfig, options: GalleryOptions) {
    const gallery = new GalleryController(initialIndex, config, options);
    gallery.route = appNavigator.push({
      name: '/common/gallery',
      view: async (route) => {
        try {
          const { GalleryView } = await loadCode(() => import('./gallery_view'));
          return createElement(GalleryView, { gallery });
        } catch (error) {
          // The page below can be used again.
          route.close();
          throw error;
        }
      },
      isOpaque: false,
      transition,
    });
    return gallery;
  },
};
