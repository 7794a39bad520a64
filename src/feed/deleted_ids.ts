/**
 * Items that are deleted for good, until the app ends. An answer that was under way meanwhile may
 * still have them: whoever takes items from one passes over these.
 */
export const deletedIds = new Set<string>();
