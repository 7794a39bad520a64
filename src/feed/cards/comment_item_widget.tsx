import type { ReactNode } from 'react';
import { ExpandableText } from '../../ui/widgets/expandable_text';
import styles from './comment_item_widget.module.css';

/** Shorter messages are shown as a whole, however many lines they take. */
const foldedLength = 100;

interface CommentItemWidgetProps {
  spans: ReactNode;
  /** The length of the message alone. */
  textLength: number;
}

/** The line of one comment. Of a long one only the beginning shows, until the user wants it all. */
export function CommentItemWidget({ spans, textLength }: CommentItemWidgetProps) {
  if (textLength < foldedLength) return <p className={styles.text}>{spans}</p>;
  return (
    <ExpandableText
      text={spans}
      maxLines={5}
      className={styles.text}
      toggleClassName={styles.toggle}
    />
  );
}
