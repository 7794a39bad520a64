/*
 * Lays out a picture, a heading, a text and two buttons in a dialog panel, and keeps no state of
 * its own. The picture has an empty `alt`, so what it tells must also be in the title or the text.
 */
import { assetUrl } from '../asset_url';
import { DialogPanel } from './dialog_panel';
import { PillButton } from './pill_button';
import styles from './top_image_center_info_dialog.module.css';

interface TopImageCenterInfoDialogProps {
  /** The path of the picture. */
  topImage: string;
  /**
   * Both the heading and the label of the panel, so the two can't drift apart.
   */
  centerTitle: string;
  centerInfo: string;
  leftBtn: string;
  rightBtn: string;
  onLeftBtnClick: () => void;
  /**
   * Belongs to the button that stands out, so the action that leads on goes here.
   */
  onRightBtnClick: () => void;
}

/** Explains something with a picture. Its buttons leave it open: their actions close it. */
export function TopImageCenterInfoDialog({
  topImage,
  centerTitle,
  centerInfo,
  leftBtn,
  rightBtn,
  onLeftBtnClick,
  onRightBtnClick,
}: TopImageCenterInfoDialogProps) {
  return (
    <DialogPanel label={centerTitle} className={styles.dialog}>
      <img className={styles.picture} src={assetUrl(topImage)} alt="" />
      <h2 className={styles.title}>{centerTitle}</h2>
      <p className={styles.info}>{centerInfo}</p>
      <div className={styles.buttons}>
        <PillButton className={styles.button} onClick={onLeftBtnClick}>
          {leftBtn}
        </PillButton>
        <PillButton isPrimary className={styles.button} onClick={onRightBtnClick}>
          {rightBtn}
        </PillButton>
      </div>
    </DialogPanel>
  );
}
