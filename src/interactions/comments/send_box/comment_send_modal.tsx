/*
 * Draws the box in which a comment is written, and hands the finished text to `onCommit`. The text
 * lives in one `CommentInput`, which is attached to the editable field and takes emojis from both
 * the recent row and the panel. The panel and the field's focus exclude each other: opening the
 * panel blurs the field, and focusing the field closes the panel. Sending asks `beforeCommit`
 * first. The box doesn't close itself after a commit, which is left to the owner of `onCommit`.
 */
import { useCallback, useRef, useState } from 'react';
import { useRoute } from '../../../toolkit/navigator/use_route';
import { useChanges } from '../../../toolkit/use_changes';
import { useKeyboardRoom } from '../../../toolkit/use_keyboard_room';
import { useSingleRun } from '../../../toolkit/use_single_run';
import { JUXIcon, JUXIcons } from '../../../ui/icons/jux_icon';
import { CommentEmojiItem } from './comment_emoji_item';
import { CommentInput } from './comment_input';
import styles from './comment_send_modal.module.css';
import { EmojiPanel } from './emoji_panel';
import { keepFocus } from './keep_focus';
import { recentEmojis } from './recent_emojis';

export interface CommentSendModalProps {
  /** What the field holds at first, such as a comment that could not be sent. */
  text?: string;
  /**
   * Also names the field for screen readers, where `评论` stands in for an empty one.
   */
  hintText?: string;
  sendBtnText?: string;
  /**
   * Colours the send button only while there is text.
   */
  primaryColor?: string;
  autofocus?: boolean;
  /** Unless it gives true, the box stays open. */
  beforeCommit?: (message: string) => boolean | Promise<boolean>;
  onCommit: (message: string) => void;
}

/** The box in which a comment is written. */
export function CommentSendModal({
  text,
  hintText = '',
  sendBtnText = '发送',
  primaryColor = 'var(--jux-primary)',
  autofocus = false,
  beforeCommit = () => true,
  onCommit,
}: CommentSendModalProps) {
  const route = useRoute();
  const box = useRef<HTMLDivElement>(null);
  const room = useRef<HTMLDivElement>(null);
  useKeyboardRoom(room, box);
  // Made once per box, so a later change of `text` has no effect on what the field holds.
  const [input] = useState(() => new CommentInput(text));
  const hasText = useChanges(input, () => input.text !== '');
  // Read once, so the row keeps its order while the user picks emojis. New choices show up when
  // the box is opened again.
  const [recents] = useState(recentEmojis.getShown);
  const [showEmoji, setShowEmoji] = useState(false);

  const insertEmoji = (name: string) => {
    recentEmojis.add(name);
    input.insertText(name);
  };

  const [send] = useSingleRun(async () => {
    // Taken before the wait, so that what is committed is exactly what was checked, even if the
    // user types on meanwhile.
    const message = input.text;
    if (await beforeCommit(message)) onCommit(message);
  });

  const toggleEmoji = () => {
    // Focusing also closes the panel through `onFocus`, which agrees with the state set below.
    if (showEmoji) input.focus();
    else input.blur();
    setShowEmoji(!showEmoji);
  };

  // React detaches and attaches again whenever a ref gets a new function. Without `useCallback`
  // that would happen on every render, and with `autofocus` it would pull the focus back each
  // time. The returned `detach` is the ref's cleanup.
  const attach = useCallback(
    (field: HTMLDivElement) => {
      const detach = input.attach(field);
      if (autofocus) field.focus();
      return detach;
    },
    [input, autofocus],
  );

  // React gets no children for the field, as its content belongs to `input`; rendering text there
  // as well would interfere with what is typed.
  return (
    <div ref={box} className={styles.box}>
      <div className={styles.top}>
        <div className={styles.row}>
          {/* A finger or mouse selects text there, and doesn't pull the box. */}
          <div className={styles.input} onPointerDown={(event) => event.stopPropagation()}>
            {/* biome-ignore lint/a11y/useSemanticElements: those show no pictures */}
            <div
              ref={attach}
              className={styles.field}
              contentEditable="plaintext-only"
              suppressContentEditableWarning
              role="textbox"
              tabIndex={0}
              aria-multiline
              aria-label={hintText || '评论'}
              autoCapitalize="none"
              onFocus={() => setShowEmoji(false)}
            />
            {!hasText && <span className={styles.hint}>{hintText}</span>}
          </div>
          <button
            type="button"
            className={styles.send}
            style={{ color: hasText ? primaryColor : undefined }}
            onMouseDown={keepFocus}
            onClick={send}
          >
            {sendBtnText}
          </button>
          <button type="button" className={styles.cancel} onClick={() => route.close()}>
            取消
          </button>
        </div>
        <div className={styles.row}>
          <span className={styles.label}>常用:</span>
          <div className={styles.recents}>
            {recents.map((name) => (
              <CommentEmojiItem key={name} name={name} size={24} onEmojiTap={insertEmoji} />
            ))}
          </div>
          <button
            type="button"
            className={styles.switch}
            aria-label={showEmoji ? '键盘' : '表情'}
            onMouseDown={keepFocus}
            onClick={toggleEmoji}
          >
            <JUXIcon item={showEmoji ? JUXIcons.keyboard : JUXIcons.emoji} />
          </button>
        </div>
      </div>
      <EmojiPanel isOpen={showEmoji} onEmojiTap={insertEmoji} onDelete={() => input.deleteBack()} />
      <div ref={room} className={styles.room} />
    </div>
  );
}
