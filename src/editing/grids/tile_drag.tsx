import type { ReactNode } from 'react';
import { findScroller } from '../../toolkit/find_scroller';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { EdgeScroller } from './edge_scroller';
import type { Drag } from './follow_holds';
import styles from './tile_drag.module.css';

/** A place in the grid, or what deletes the tile. Elsewhere it can't be dropped. */
export type DropTarget = number | 'deleteArea' | undefined;

export interface Point {
  readonly x: number;
  readonly y: number;
}

interface TileDragOptions {
  /** What is on the tile. */
  readonly content: ReactNode;
  /** Where the finger holds it. */
  readonly start: Point;
  /** The place at a point of the screen. */
  readonly findPlace: (point: Point) => number | undefined;
  /** The tile is over another target. */
  readonly onTarget: (target: DropTarget) => void;
  readonly onEnd: (target: DropTarget) => void;
}

/** So near to where it began, in pixels, a drag neither deletes nor scrolls. */
const restRadius = 30;

/** A copy of a tile under the finger, above everything else. Near the edges the page scrolls on. */
export class TileDrag implements Drag {
  #point: Point;
  #target: DropTarget;
  #copy: HTMLElement | null = null;
  #deleteArea: Element | null = null;
  readonly #removeCopy: () => void;
  readonly #scroller: Element;
  readonly #edges: EdgeScroller;

  constructor(
    tile: HTMLElement,
    private readonly options: TileDragOptions,
  ) {
    this.#point = options.start;
    this.#scroller = findScroller(tile) ?? document.documentElement;
    this.#edges = new EdgeScroller(this.#scroller);
    this.#scroller.addEventListener('scroll', this.#look);
    const { left, top, width, height } = tile.getBoundingClientRect();
    this.#removeCopy = appNavigator.overlay.insert(
      <div
        ref={(element) => {
          this.#copy = element;
        }}
        className={styles.copy}
        style={{ left, top, width, height }}
        inert
      >
        {options.content}
      </div>,
    );
  }

  move(x: number, y: number) {
    const { start } = this.options;
    this.#point = { x, y };
    if (this.#copy) this.#copy.style.transform = `translate(${x - start.x}px, ${y - start.y}px)`;
    this.#look();
  }

  end(isDropped: boolean) {
    this.#scroller.removeEventListener('scroll', this.#look);
    this.#edges.stop();
    this.#removeCopy();
    this.options.onEnd(isDropped ? this.#target : undefined);
  }

  /** Also when the page has scrolled below the tile. */
  readonly #look = () => {
    const target = this.#findTarget();
    if (target === this.#target) return;
    this.#target = target;
    this.options.onTarget(target);
  };

  /** By measures alone, as long pages take long to tell what lies at a point. */
  #findTarget(): DropTarget {
    const { x, y } = this.#point;
    const { start } = this.options;
    this.#deleteArea ??= document.querySelector('[data-delete-area]');
    const page = this.#scroller.getBoundingClientRect();
    const area = this.#deleteArea?.getBoundingClientRect();
    // The red bar may have come up right under the finger.
    const isResting = Math.hypot(x - start.x, y - start.y) < restRadius;
    if (area && isIn(area, this.#point)) {
      this.#edges.stop();
      return isResting ? undefined : 'deleteArea';
    }
    if (!isResting) this.#edges.follow(y, page.top, area?.top ?? page.bottom);
    return isIn(page, this.#point) ? this.options.findPlace(this.#point) : undefined;
  }
}

export const isIn = ({ left, right, top, bottom }: DOMRect, { x, y }: Point) =>
  left <= x && x < right && top <= y && y < bottom;
