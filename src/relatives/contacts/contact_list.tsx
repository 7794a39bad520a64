import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { textScale } from '../../shell/text_scale';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { LoadingButton } from '../../ui/page_states/loading_button';
import { VogInviteRelativesStat } from '../relatives_stat';
import { computerCurLetter, computerIndexPosition } from './contact_groups';
import type { ContactInviterProvider } from './contact_inviter_provider';
import styles from './contact_list.module.css';
import { ContactRows } from './contact_rows';
import { LetterIndexView } from './letter_index_view';
import { SearchBar } from './search_bar';

/** Up to so many times their usual size texts have room in the usual rows. */
const roomyScale = 1.6;

/**
 * How many times as high as usual the rows are. Quarters keep their heights whole, as places to scroll
 * to are.
 */
function getGrowth() {
  return Math.max(1, Math.ceil((textScale.value / roomyScale) * 4) / 4);
}

interface ContactListProps {
  provider: ContactInviterProvider;
}

/** The address book with its search and its letters, and the button for those who are ticked. */
export function ContactList({ provider }: ContactListProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const growth = useChanges(textScale, getGrowth);
  const lastGrowth = useRef(growth);
  const [letter, setLetter] = useState('');
  /** The letter that was touched last, for a moment. */
  const [touched, setTouched] = useState('');

  // The same contacts stay in sight.
  useLayoutEffect(() => {
    if (scroller.current) scroller.current.scrollTop *= growth / lastGrowth.current;
    lastGrowth.current = growth;
  }, [growth]);

  useEffect(() => {
    if (!touched) return;
    const timer = setTimeout(() => setTouched(''), 1000);
    return () => clearTimeout(timer);
  }, [touched]);

  const jump = (chosen: string) => {
    if (chosen === letter) return;
    setLetter(chosen);
    setTouched(chosen);
    navigator.vibrate?.(10);
    const position = computerIndexPosition(provider.inviterGroupMap, chosen);
    scroller.current?.scrollTo(0, growth * position);
  };

  return (
    <div className={styles.list} style={{ '--growth': growth } as CSSProperties}>
      <div
        ref={scroller}
        className={styles.scroller}
        data-many={provider.multiSelectMode || undefined}
        onScroll={({ currentTarget: { scrollTop } }) => {
          setLetter(computerCurLetter(provider.inviterGroupMap, scrollTop / growth) ?? letter);
        }}
        onTouchMove={closeKeyboard}
      >
        <SearchBar onSearch={(text) => provider.onSearch(text)} />
        <ContactRows provider={provider} scroller={scroller} growth={growth} />
      </div>
      <LetterIndexView selected={letter} onTouch={jump} />
      {provider.multiSelectMode && <MultiInviteButton provider={provider} />}
      {touched && <span className={styles.tip}>{touched}</span>}
    </div>
  );
}

function closeKeyboard() {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur();
}

function MultiInviteButton({ provider }: ContactListProps) {
  const route = useRoute();
  const count = useChanges(provider, () => provider.selectCount);
  const isSending = useChanges(provider, () => provider.submitting);
  /** Stays on the button while it leaves. */
  const [lastCount, setLastCount] = useState(count);
  if (count > 0 && count !== lastCount) setLastCount(count);

  const invite = () => {
    VogInviteRelativesStat.statConfirmPerson(count);
    void provider.sendInvite(route);
  };
  return (
    <div className={styles.invite} data-shown={count > 0 || undefined}>
      <LoadingButton
        btnWidth={285}
        btnHeight={54}
        btnRadius={27}
        btnText={`一键邀请(${lastCount})`}
        btnFontSize={14}
        btnFontWeight={700}
        loading={isSending}
        progressSize={18}
        onButtonClick={invite}
      />
    </div>
  );
}
