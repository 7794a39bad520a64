import { useEffect, useState } from 'react';
import { eventBus } from '../../shell/events/event_bus';
import { assetUrl } from '../asset_url';
import styles from './tab_guide.module.css';

/** Points once at the tab of the relatives, when the invitation service asks for it. */
export function TabGuide() {
  const [state, setState] = useState<'waiting' | 'shown' | 'done'>('waiting');

  useEffect(() => {
    const show = () => setState((current) => (current === 'waiting' ? 'shown' : current));
    return eventBus.on('EVENT_VOG_INVITATION_TAB_GUIDE', show);
  }, []);

  const openRelatives = () => {
    setState('done');
    eventBus.emit('JUMP_TO_PAGE', 1);
  };

  if (state !== 'shown') return null;
  return (
    <button type="button" className={styles.guide} onClick={openRelatives}>
      <img src={assetUrl('assets/invite_tips.png', 'vog_invitation')} alt="" />
      <span className={styles.text}>
        邀请家人
        <br />
        一起看宝贝长大
      </span>
    </button>
  );
}
