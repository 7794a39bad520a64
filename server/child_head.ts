/** The drawing of a child's head, 64 wide and high. */
export const childHead = `
  <path d="M13 35.5a4.8 4.8 0 1 0 .8 9.3M51 35.5a4.8 4.8 0 1 1-.8 9.3" fill="#fff"/>
  <circle cx="32" cy="38.8" r="19" fill="#fff"/>
  <path d="M32 15.5c-7.2.7-11.7-2.6-12.3-9 7.5-1 12.3 2.5 12.3 9ZM32 14.5c0-6 4.4-9.3 12-8.3-.6 6.2-4.9 9.2-12 8.3Z" fill="#fff11f"/>
  <path d="M32 19.8v-5.3"/>
  <path d="M20.5 43.8h1.5M42 43.8h1.5" stroke="#ff6e55" stroke-width="4.8"/>
  <path d="M24.5 37.2v.01M39.5 37.2v.01" stroke-width="4.4"/>
  <path d="M27 45.2c3 2.6 7 2.6 10 0"/>`;
