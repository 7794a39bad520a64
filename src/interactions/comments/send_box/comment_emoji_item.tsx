import { CommentEmojiService } from '../../emojis/comment_emoji_service';
import { keepFocus } from './keep_focus';

interface CommentEmojiItemProps {
  /** One that there is no longer leaves its place empty. */
  name: string;
  size: number;
  onEmojiTap: (name: string) => void;
}

/** An emoji to choose. */
export function CommentEmojiItem({ name, size, onEmojiTap }: CommentEmojiItemProps) {
  const url = CommentEmojiService.getUrl(name);
  if (!url) return null;
  return (
    <button type="button" onMouseDown={keepFocus} onClick={() => onEmojiTap(name)}>
      <img src={url} alt={name} width={size} height={size} style={{ display: 'block' }} />
    </button>
  );
}
