import { Comment, Interactive } from '../../feed/base_item';
import { integer, items, record } from '../../toolkit/record';

/** All likes and comments of a moment. What is absent has not changed. */
export class InteractiveData extends record({
  interactives: items('interactives', () => Interactive),
  comments: items('comments', () => Comment),
  lastInteractionTime: integer('last_interaction_time'), // epoch milliseconds
}) {}
