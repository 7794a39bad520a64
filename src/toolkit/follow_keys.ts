/**
 * Shows where the keyboard is to those who walk by it, and to nobody else: browsers also draw a ring
 * around what was tapped once it gets the focus back from a text field.
 */
export function followKeys() {
  const { dataset } = document.documentElement;
  const follow = ({ key }: KeyboardEvent) => {
    if (key === 'Tab') dataset.keys = '';
  };
  addEventListener('keydown', follow, { capture: true });
  // Whoever comes from outside of the page has pressed the key there.
  addEventListener('keyup', follow, { capture: true });
  addEventListener('pointerdown', () => delete dataset.keys, { capture: true });
}
