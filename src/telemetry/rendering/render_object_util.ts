import type { RenderNode } from './render_node';

export const RenderObjectUtil = {
  /** All in sight that scrolls. What a node's last child holds comes before what the others hold. */
  getScrollRenderObject(root: RenderNode) {
    const found: RenderNode[] = [];
    const stack = [root];
    for (let node = stack.pop(); node; node = stack.pop()) {
      if (node.isOffstage) continue;
      if (node.scrollOffset !== undefined) found.push(node);
      stack.push(...node.children);
    }
    return found;
  },
};
