import type { ReactNode } from 'react';
import type { ImageSource } from '../../platform/load_image';
import type { Size } from '../../toolkit/pan_zoom/pan_zoom';
import type { PictureProvider } from '../../ui/images/picture_provider';
import type { GalleryController } from './gallery_controller';

/** Finds a photo for an `img`, and also gives its file or its address. */
export interface PhotoProvider extends PictureProvider {
  /** With a size, the shorter side of what the phone serves needs no more pixels. */
  open(size?: number): Promise<ImageSource>;
  /** Whether it is only on this phone, so that no network can bring it. */
  readonly isOnlyLocal?: boolean;
}

/** One page of the viewer: a picture, or a view of its own such as a video. */
export interface GalleryViewItem {
  /** Tells the tile from which the page comes, and to which it goes back. */
  readonly id?: string;
  /** The address of a picture, the path of a file of the phone, or else an asset. */
  readonly url?: string;
  readonly isLocal?: boolean;
  /** Finds the picture in place of `url`. */
  readonly imageProvider?: PhotoProvider;
  /** Shows while the picture loads. */
  readonly thumbnail?: ReactNode;
  readonly child?: ReactNode;
  /** The size of `child`. Without one it fills the page. */
  readonly childSize?: Size;
}

/** Draws a bar or a layer above the pages, anew for each page that comes in sight. */
export type GalleryLayerBuilder = (gallery: GalleryController) => ReactNode;

export interface GalleryConfig {
  readonly itemCount?: number;
  /** Gives the pages, unless there is a list of them. */
  readonly itemBuilder?: (index: number) => GalleryViewItem;
  readonly galleryItems?: GalleryViewItem[];
  readonly onPageChanged?: (index: number) => void;
  readonly interactionWidgetBuilder?: GalleryLayerBuilder;
  /** Without one there is a plain bar, whose menu saves the picture. */
  readonly topbarWidgetBuilder?: GalleryLayerBuilder;
  readonly bottombarWidgetBuilder?: GalleryLayerBuilder;
  /** Stands for a picture that can't be loaded. */
  readonly errorChild?: (gallery: GalleryController, item: GalleryViewItem) => ReactNode;
  /** The plain bar deletes the page instead of saving it. */
  readonly canDelete?: boolean;
}

export interface GalleryOptions {
  /** Whether a picture can be pulled away to close the viewer. */
  readonly enabledTransition: boolean;
  readonly statusbarHidden?: boolean;
  /** Called once, when the viewer has come in. */
  readonly didPushCallback?: () => void;
}
