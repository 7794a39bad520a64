import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';

/** By the ids of their moments. */
let texts = new Map<string, string>();

// The next account gets comments of its own, also if one of the last account fails only then.
zqAccountPlugin.changes.subscribe(() => {
  texts = new Map();
});

/** The comments that could not be sent. */
export const getUnsentComments = () => texts;
