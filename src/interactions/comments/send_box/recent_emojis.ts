import { preferences } from '../../../platform/preferences';
import { CommentEmojiService } from '../../emojis/comment_emoji_service';

const preference = 'jux_comment_recent_emojis';

/** How many the user sees at once. */
const shownCount = 4;

const read = () => preferences.getStringList(preference) ?? [];

/** The emojis that the user has chosen last, on any account. */
export const recentEmojis = {
  add: (name: string) => preferences.set(preference, [name, ...read()]),

  /** The newest first. Until there are enough, the first of all stand in. */
  getShown() {
    const names = new Set([...read(), ...CommentEmojiService.emojis.slice(0, shownCount)]);
    return [...names].slice(0, shownCount);
  },
};
