/*
 * Answers the app's requests to share a link by asking the phone's owner in a dialog, and sends
 * back whether they agreed. The link itself goes nowhere but onto the card in that dialog.
 */
import type { SharedLink } from '../../src/platform/host_api/share_channel';
import type { Navigator } from '../../src/toolkit/navigator/navigator';
import type { App } from '../app';
import { ask } from '../screen/dialog';
import { showToast } from '../screen/toast';
import type { Settings } from '../settings';
import styles from './share.module.css';

/** Sends links to friends in the chat apps. Nobody gets them: the owner sees what they would. */
export function serveShare(app: App, screen: Navigator, settings: Settings) {
  // The outer call fixes title and places, the inner one serves each request. Scene 0 picks the
  // first place, 1 the second; without a list the place is undefined and the card leaves its line
  // out.
  const share =
    (title: string, places: string[] = []) =>
    async (link: SharedLink) => {
      const isSent = await ask(screen, {
        title,
        content: <LinkCard link={link} place={places[link.scene]} />,
        answers: { Cancel: false, Send: true },
      });
      // A dialog that ends without an answer counts as not sent.
      return { result: isSent ?? false };
    };
  const sendByWeChat = share('Send with WeChat', ['To a chat', 'To your own timeline']);
  app.serve('jux_share_plugin', {
    async shareToWechat(link) {
      // Read anew on each call, so a changed setting counts from the next share on.
      if (settings.values.hasWeChat) return sendByWeChat(link);
      showToast(screen, 'WeChat is not installed');
      return { result: false };
    },
    shareToQQ: share('Send with QQ'),
    isSupport: () => settings.values.hasWeChat,
  });
}

function LinkCard({ link, place }: { link: SharedLink; place: string | undefined }) {
  return (
    <div className={styles.card}>
      {place && <small>{place}</small>}
      <strong>{link.title}</strong>
      <p>{link.content}</p>
      {link.thumbData && <img src={`data:image/png;base64,${link.thumbData}`} alt="" />}
      <small>{link.shareUrl}</small>
    </div>
  );
}
