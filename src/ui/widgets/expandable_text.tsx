import { type MouseEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import styles from './expandable_text.module.css';

interface ExpandableTextProps {
  text?: ReactNode;
  /** What can be seen of the folded text. */
  maxLines: number;
  /** The style of the text, and of what unfolds it. */
  className: string | undefined;
  toggleClassName: string | undefined;
}

/** Folds a text that is too long, until the user wants to read it all. */
export function ExpandableText(props: ExpandableTextProps) {
  const { text, maxLines } = props;
  const paragraph = useRef<HTMLParagraphElement>(null);
  const [isLong, setLong] = useState(false);
  const [isExpanded, setExpanded] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has another length
  useLayoutEffect(() => {
    const element = paragraph.current;
    if (!element) return;
    const measure = () => {
      const lineHeight = Number.parseFloat(getComputedStyle(element).lineHeight);
      setLong(element.scrollHeight > (maxLines + 0.5) * lineHeight);
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [text, maxLines]);

  const toggle = (event: MouseEvent) => {
    // The text may lie on a card that is tapped for something else.
    event.stopPropagation();
    setExpanded(!isExpanded);
  };

  return (
    <div>
      <p
        ref={paragraph}
        className={`${styles.text} ${props.className}`}
        style={{ WebkitLineClamp: isExpanded ? undefined : maxLines }}
      >
        {text}
      </p>
      {isLong && (
        <button
          type="button"
          className={`${styles.toggle} ${props.toggleClassName}`}
          aria-expanded={isExpanded}
          onClick={toggle}
        >
          {isExpanded ? '收起' : '全文'}
        </button>
      )}
    </div>
  );
}
