/*
 * Shows all emojis on pages that scroll sideways, with a delete key on each page and a row of dots
 * below. Taps are only passed on to the owner, which holds the text. The scroll position goes
 * straight into CSS variables on the mark, so swiping causes no render.
 */
import { type UIEvent, useRef, type WheelEvent } from 'react';
import { JUXIcon, JUXIcons } from '../../../ui/icons/jux_icon';
import { CommentEmojiService } from '../../emojis/comment_emoji_service';
import { CommentEmojiItem } from './comment_emoji_item';
import styles from './emoji_panel.module.css';

/** The last place of each page is that of the delete key. */
const pageSize = 20;

const { emojis } = CommentEmojiService;
/**
 * The last page may be shorter: 45 emojis would give pages of 20, 20 and 5.
 */
const pages = Array.from({ length: Math.ceil(emojis.length / pageSize) }, (_, page) =>
  emojis.slice(page * pageSize, (page + 1) * pageSize),
);

interface EmojiPanelProps {
  isOpen: boolean;
  onEmojiTap: (name: string) => void;
  onDelete: () => void;
}

/** All emojis, on pages to swipe through. */
export function EmojiPanel({ isOpen, onEmojiTap, onDelete }: EmojiPanelProps) {
  const mark = useRef<HTMLSpanElement>(null);

  /** Stretches the mark from dot to dot as the finger moves. */
  const follow = ({ currentTarget }: UIEvent<HTMLElement>) => {
    const page = currentTarget.scrollLeft / currentTarget.clientWidth;
    // The 0.01 absorbs rounding at the end of a swipe: 0.995 counts as page 1 with a way of
    // -0.005, not as page 0 with nearly a whole way left. Halfway from page 1 to 2 gives 1 and
    // 0.5.
    mark.current?.style.setProperty('--from', String(Math.floor(page + 0.01)));
    mark.current?.style.setProperty('--way', String(page - Math.floor(page + 0.01)));
  };

  /** A mouse can't swipe. */
  const turn = ({ deltaX, deltaY, currentTarget }: WheelEvent<HTMLElement>) => {
    // Sideways wheel movement already scrolls the strip by itself.
    if (deltaX !== 0) return;
    const left = Math.sign(deltaY) * currentTarget.clientWidth;
    currentTarget.scrollBy({ left, behavior: 'smooth' });
  };

  // While closed the panel stays in the document, and `inert` keeps its buttons from taking taps
  // or focus.
  return (
    <div className={styles.panel} data-open={isOpen || undefined} inert={!isOpen}>
      <div className={styles.strip} onScroll={follow} onWheel={turn}>
        {pages.map((names) => (
          <div key={names[0]} className={styles.page}>
            {names.map((name) => (
              <CommentEmojiItem key={name} name={name} size={32} onEmojiTap={onEmojiTap} />
            ))}
            <button type="button" className={styles.delete} aria-label="删除" onClick={onDelete}>
              <JUXIcon
                item={JUXIcons.emojiDelete}
                width={32}
                height={32}
                color="var(--jux-emphasis40)"
              />
            </button>
          </div>
        ))}
      </div>
      <div className={styles.dots}>
        {pages.map(([name]) => (
          <span key={name} />
        ))}
        <span ref={mark} className={styles.mark} />
      </div>
    </div>
  );
}
