/** For a tap on a button, during which the phone's keyboard is to stay. */
export const keepFocus = (event: { preventDefault(): void }) => event.preventDefault();
