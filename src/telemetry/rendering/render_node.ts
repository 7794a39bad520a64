/** A drawn thing as the monitor looks at it. */
export interface RenderNode {
  /**
   * What it shows itself: a picture, a texture, text, or as a "leaf" anything else that holds nothing.
   * A "box" holds others; so counts also what is still to be loaded.
   */
  readonly kind: 'image' | 'texture' | 'text' | 'leaf' | 'box';
  /** Where it lies in its parent, in pixels. */
  readonly offset: { readonly x: number; readonly y: number };
  /** Zero where it has no extent of its own. */
  readonly size: { readonly width: number; readonly height: number };
  /** Whether all that it holds is out of sight. */
  readonly isOffstage: boolean;
  /** How far its content is scrolled; undefined where it doesn't scroll. */
  readonly scrollOffset: number | undefined;
  /** The lowest first. */
  readonly children: readonly RenderNode[];
}
