/*
 * Draws a title as a top-level heading, which stays empty while the title is undefined.
 */
import styles from './sections.module.css';

export function PageTitle({ title }: { title: string | undefined }) {
  return <h1 className={styles.title}>{title}</h1>;
}
