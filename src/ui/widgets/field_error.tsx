import styles from './field_error.module.css';

interface FieldErrorProps {
  /** For the field's "aria-describedby". */
  id?: string;
  /** Without it nothing is drawn. */
  text: string | undefined;
}

/** Tells below a field what is wrong with it. */
export function FieldError({ id, text }: FieldErrorProps) {
  if (!text) return null;
  return (
    <p id={id} role="alert" className={styles.error}>
      {text}
    </p>
  );
}
