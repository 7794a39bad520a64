import { createContext } from 'react';

/** Whether a view lies out of sight: on a covered page, or in another tab. */
export const OffstageContext = createContext(false);
