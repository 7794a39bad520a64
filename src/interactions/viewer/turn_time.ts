/** When a page is surely out of sight after another one has come, in milliseconds. */
export const turnTime = 400;
