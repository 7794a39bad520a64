import { useState } from 'react';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { VogInviteRelativesStat } from '../relatives_stat';
import styles from './search_bar.module.css';

const hint = '搜索联系人或输入手机号';

/** The field above the address book. */
export function SearchBar({ onSearch }: { onSearch: (text: string) => void }) {
  const [isEmpty, setEmpty] = useState(true);
  return (
    <div className={styles.bar}>
      <input
        className={styles.field}
        aria-label={hint}
        autoComplete="off"
        enterKeyHint="search"
        onClick={() => VogInviteRelativesStat.statClickContactSearchBar()}
        onChange={({ target: { value } }) => {
          setEmpty(value === '');
          onSearch(value);
        }}
      />
      {isEmpty && (
        <span className={styles.hint} aria-hidden>
          <TeskIcon item={TeskIcons.search} width={16} height={16} color="var(--emphasis30)" />
          {hint}
        </span>
      )}
    </div>
  );
}
