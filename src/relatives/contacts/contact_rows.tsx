import { useVirtualizer } from '@tanstack/react-virtual';
import { type RefObject, useMemo } from 'react';
import { useChanges } from '../../toolkit/use_changes';
import { headerHeight, recommended, rowHeight, searchBarHeight } from './contact_groups';
import type { ContactInviterProvider } from './contact_inviter_provider';
import { ContactItem } from './contact_item';
import styles from './contact_rows.module.css';

interface ContactRowsProps {
  provider: ContactInviterProvider;
  scroller: RefObject<HTMLElement | null>;
  /** How many times as high as usual the rows are. */
  growth: number;
}

/** The contacts under their letters. Only those in sight are there, and a few around them. */
export function ContactRows({ provider, scroller, growth }: ContactRowsProps) {
  const groups = useChanges(provider, () => provider.inviterGroupMap);
  const [headerSize, rowSize] = [growth * headerHeight, growth * rowHeight];
  const { sections, sizes } = useMemo(() => {
    const sizes: number[] = [];
    const sections = Array.from(groups, ([letter, contacts]) => {
      const first = sizes.length;
      for (const _ of contacts) sizes.push(rowSize);
      // The letter stands above the first of its contacts.
      sizes[first] = headerSize + rowSize;
      return { letter, contacts, first };
    });
    return { sections, sizes };
  }, [groups, headerSize, rowSize]);

  const virtualizer = useVirtualizer({
    count: sizes.length,
    getScrollElement: () => scroller.current,
    estimateSize: (index) => sizes[index] ?? rowSize,
    scrollMargin: growth * searchBarHeight,
    overscan: 4,
  });
  const rows = virtualizer.getVirtualItems();
  const [start, end] = [rows[0]?.index ?? 0, (rows.at(-1)?.index ?? -1) + 1];

  return sections.map(({ letter, contacts, first }) => {
    const from = Math.max(0, start - first);
    const height = headerSize + contacts.length * rowSize;
    return (
      <section key={letter} className={styles.group} style={{ height }}>
        <h2 className={styles.letter}>{letter === recommended ? '推荐' : letter}</h2>
        <ul className={styles.contacts} style={{ paddingTop: from * rowSize }}>
          {contacts.slice(from, Math.max(0, end - first)).map((contact) => (
            <ContactItem key={contact.index} provider={provider} contactInviter={contact} />
          ))}
        </ul>
      </section>
    );
  });
}
