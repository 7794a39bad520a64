import type { RenderNode } from './render_node';

/** Elements that show something themselves, whatever stands in them. */
const kinds: Partial<Record<string, RenderNode['kind']>> = {
  img: 'image',
  svg: 'image',
  canvas: 'texture',
  video: 'texture',
  iframe: 'leaf',
  input: 'leaf',
  progress: 'leaf',
  select: 'leaf',
  textarea: 'leaf',
};

/** An element of the page. The root, which has no parent, is as large as the screen. */
export class PageNode implements RenderNode {
  #rect: DOMRect | undefined;
  #isScroller: boolean | undefined;

  constructor(
    private readonly element: Element,
    private readonly parent?: PageNode,
  ) {}

  get kind() {
    const { element } = this;
    const kind = kinds[element.localName] ?? (hasText(element) ? 'text' : 'box');
    const isLoading =
      element instanceof HTMLImageElement && !(element.complete && element.naturalWidth > 0);
    // What isn't displayed has no size.
    return isLoading || this.size.width === 0 ? 'box' : kind;
  }

  get offset() {
    const { x, y } = this.size;
    return this.parent ? { x: x - this.parent.size.x, y: y - this.parent.size.y } : { x, y };
  }

  get size() {
    if (!this.parent) return new DOMRect(0, 0, innerWidth, innerHeight);
    this.#rect ??= this.element.getBoundingClientRect();
    return this.#rect;
  }

  get isOffstage() {
    return this.element.hasAttribute('data-offstage');
  }

  get scrollOffset() {
    this.#isScroller ??= isScroller(this.element);
    return this.#isScroller ? this.element.scrollTop || this.element.scrollLeft : undefined;
  }

  get children() {
    if (this.element.localName in kinds) return [];
    return Array.from(this.element.children, (child) => new PageNode(child, this));
  }
}

/** The page on top, also while it comes in over the one below. */
export function getTopPage(root: RenderNode): RenderNode {
  const pages = root instanceof PageNode ? document.querySelectorAll('[data-opaque]') : [];
  const page = Array.from(pages).at(-1);
  return page ? new PageNode(page) : root;
}

function hasText({ childNodes }: Element) {
  return Array.from(childNodes).some((node) => node instanceof Text && node.data.trim());
}

function isScroller(element: Element) {
  if (!/auto|scroll/.test(getComputedStyle(element).overflow)) return false;
  const { scrollWidth, scrollHeight, clientWidth, clientHeight } = element;
  return scrollHeight > clientHeight || scrollWidth > clientWidth;
}
