import styles from './center_text_empty_page.module.css';

interface CenterTextEmptyPageProps {
  text: string;
  backgroupColor?: string;
  onTap?: () => void;
}

/** Says in one line that a place is empty. A tap anywhere on it counts. */
export function CenterTextEmptyPage({
  text,
  backgroupColor = 'white',
  onTap,
}: CenterTextEmptyPageProps) {
  const Place = onTap ? 'button' : 'div';
  return (
    <Place className={styles.place} style={{ background: backgroupColor }} onClick={onTap}>
      {text}
    </Place>
  );
}
