/*
 * Closes the invitation flow: it names the invited, plays a firework, and offers to send a
 * tutorial to WeChat. There are two ways out, the finish button and going back, and both run the
 * same finish. Sharing is optional and leaves the page open whether it works or not.
 */
import { getDefaultThumbData } from '../../family/invitation/kid_thumb_data';
import { eventBus } from '../../shell/events/event_bus';
import { shareToWeixin } from '../../shell/plugins/share_to_weixin';
import type { PageParams } from '../../shell/router/app_pages';
import { appRouter } from '../../shell/router/router';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { VogInviteRelativesStat } from '../relatives_stat';
import { HanabiCircle } from './hanabi_circle';
import styles from './invitation_share.module.css';

const wechatIcon = { asset: 'assets/wechat.svg', package: 'vog_invitation' };

/** Comes once invitations are sent: it celebrates, and can explain to the invited how to join. */
export function InvitationShare({
  sharePageUrl = '',
  kidsNicks = '',
  invitationNicks = '',
  inviteCount = '0',
}: PageParams<'/flarn/inviteShare'>) {
  // The count comes as a string. '2' gives the plural headline with the names in a line below;
  // '1', the default '0' and anything that isn't a number put the names into the headline itself.
  const areSeveral = Number(inviteCount) > 1;

  // Drops the pages of the invitation flow down to the root, then tells the lists to load the new
  // invitations.
  const finish = () => {
    appRouter.popUntil('/');
    eventBus.emit('EVENT_VOG_INVITATION_REFRESH');
  };
  // Going back must not lead into the flow again after the invitations are sent, so it finishes as
  // the button does.
  useBackGuard(() => {
    finish();
    return false;
  });

  const shareTutorial = async () => {
    // Reported before sharing starts, so the tap counts even if the share fails.
    VogInviteRelativesStat.statClickContactShare();
    // The thumbnail is awaited inside the try as well, so a failure to load it ends up in the same
    // log.
    try {
      await shareToWeixin(sharePageUrl, {
        title: `来看看${kidsNicks}的新照片`,
        content: '禾苗册-全家一起用的宝贝成长相册！',
        thumbData: await getDefaultThumbData(),
      });
    } catch (error) {
      // The invitations are out all the same.
      console.info(error);
    }
  };

  return (
    <main className={styles.page}>
      <div className={styles.sent}>
        <button type="button" className={styles.finish} onClick={finish}>
          完成
        </button>
        <div className={styles.firework}>
          <HanabiCircle size={140} duration={600} delay={300} />
          <img className={styles.join} src={assetUrl('assets/join.svg', 'vog_invitation')} alt="" />
        </div>
        <h1 className={styles.headline}>{areSeveral ? 'TA们' : invitationNicks}即将加入亲友团</h1>
        {areSeveral && <p className={styles.names}>{invitationNicks}</p>}
      </div>
      <img
        className={styles.tutorial}
        src={assetUrl('assets/how_to_join.png', 'vog_invitation')}
        width={206}
        height={116}
        alt=""
      />
      <button type="button" className={styles.share} onClick={shareTutorial}>
        <AssetIcon item={wechatIcon} color="var(--emphasis80)" />
        发送接受邀请教程
      </button>
    </main>
  );
}
