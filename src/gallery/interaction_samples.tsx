/*
 * Tries out the comment box and shows the text it gives back with its emojis. What was sent is
 * kept as state, drawn as spans, and can be handed to the box again.
 */
import { useState } from 'react';
import { CommentSend } from '../interactions/comments/send_box/comment_send';
import { CommentEmojiService } from '../interactions/emojis/comment_emoji_service';
import { Toast } from '../ui/toast/toast';
import { Actions, Sample, Samples } from './sample';

/** What likes, comments and messages are shown with. */
export function InteractionSamples() {
  const [message, setMessage] = useState('宝贝真棒[点赞]');

  const write = async (text?: string) => {
    const sent = await CommentSend.showSendModal({
      text,
      hintText: '评论一下吧',
      autofocus: true,
      // Spaces alone count as empty: the toast asks for words, and the false returned refuses the
      // commit.
      beforeCommit(message) {
        const isWritten = message.trim() !== '';
        if (!isWritten) Toast.show('请输入评论内容');
        return isWritten;
      },
    });
    // When nothing was sent, the last message stays.
    if (sent !== undefined) setMessage(sent);
  };

  // The actions are wrapped in arrows, because a button calls its action with the click event,
  // which write would take for the text.
  return (
    <Samples title="互动">
      <Actions actions={{ 写评论: () => write(), 继续写: () => write(message) }} />
      <Sample name="CommentEmojiService">{CommentEmojiService.getSpanList(message)}</Sample>
      <Sample name="CommentEmojiService.emojis">
        {CommentEmojiService.getSpanList(CommentEmojiService.emojis.join(' '))}
      </Sample>
    </Samples>
  );
}
