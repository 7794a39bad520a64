import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';

/** What an account could not send, by the ids of what it comments on. */
class UnsentComments extends Map<string, string> {
  /** Keeps one more, below those that failed before. */
  add(id: string, text: string) {
    const earlier = this.get(id);
    this.set(id, earlier ? `${earlier}\n${text}` : text);
  }
}

let comments = new UnsentComments();

// The next account gets comments of its own, also if one of the last account fails only then.
zqAccountPlugin.changes.subscribe(() => {
  comments = new UnsentComments();
});

export const getUnsentComments = () => comments;
