/**
 * The preferences that tell how far the user knows of a family's earlier moments. The server counts
 * them, and the timeline's requests give it back such a number.
 */
export const getHistoryKeys = (familyId: string) => ({
  /** Up to where the user has seen the banner off. */
  acknowledged: `${familyId}_moment_last_his_time`,
  /** Up to where the server has told of them. */
  newest: `${familyId}_new_moment_last_his_time`,
  /** "0" while a banner waits for the user, else "1". */
  isSettled: `${familyId}_no_moment_history`,
});
