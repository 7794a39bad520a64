import styles from './empty_tab.module.css';

interface EmptyTabProps {
  picture: string;
  title: string;
  text: string;
}

/** Greets on a tab that has nothing to show yet. */
export function EmptyTab({ picture, title, text }: EmptyTabProps) {
  return (
    <main className={styles.page}>
      <img className={styles.picture} src={picture} alt="" />
      <h1 className={styles.title}>{title}</h1>
      <p className={styles.text}>{text}</p>
    </main>
  );
}
