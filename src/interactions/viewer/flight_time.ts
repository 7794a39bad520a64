/** As long as the viewer takes to come and go, in milliseconds. */
export const flightTime = 250;
