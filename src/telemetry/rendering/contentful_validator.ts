import type { RenderNode } from './render_node';

export const ContentfulValidator = {
  /** Whether a picture or a text is in sight. */
  isValid(node: RenderNode): boolean {
    if (node.kind === 'image' || node.kind === 'text') return true;
    return !node.isOffstage && node.children.some(ContentfulValidator.isValid);
  },
};
