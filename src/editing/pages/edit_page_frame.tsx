import { type ReactNode, useRef } from 'react';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useKeyboardRoom } from '../../toolkit/use_keyboard_room';
import { DeleteArea } from '../grids/delete_area';
import styles from './edit_page_frame.module.css';
import { MomentEditTitleBar } from './moment_edit_title_bar';

interface EditPageFrameProps {
  title: string;
  publishText: string;
  /** The server is at work. What is changed then would be lost, so only the bar works. */
  isBusy: boolean;
  isDeleteAreaShown: boolean;
  /** The user wants to leave, by the button or the back key. */
  onBack: () => void;
  onPublish: () => void;
  children: ReactNode;
}

/** What the pages have in common on which moments are edited. */
export function EditPageFrame(props: EditPageFrameProps) {
  const { title, publishText, isBusy, isDeleteAreaShown, onBack, onPublish, children } = props;
  const page = useRef<HTMLDivElement>(null);
  useKeyboardRoom(page, page);
  useBackGuard(() => {
    onBack();
    return false;
  });

  const publish = () => {
    // An input method may still hold a word, which it gives away only now.
    if (document.activeElement instanceof HTMLTextAreaElement) document.activeElement.blur();
    onPublish();
  };

  return (
    <div ref={page} className={styles.page}>
      <MomentEditTitleBar
        title={title}
        publishText={publishText}
        onBack={onBack}
        onPublish={publish}
      />
      <main className={styles.moments} inert={isBusy} aria-busy={isBusy}>
        {children}
      </main>
      {isDeleteAreaShown && <DeleteArea />}
    </div>
  );
}
