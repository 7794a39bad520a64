import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { AnimationBottom } from '../../ui/widgets/animation_bottom';
import styles from './option_dialog.module.css';

export interface OptionDialogItem {
  text: string;
  icon: string;
  /** Leaves the sheet open unless it closes it. */
  onTap: () => unknown;
}

/** A row of things to do with a moment, at the bottom edge. */
export function OptionDialog({ items }: { items: readonly OptionDialogItem[] }) {
  const route = useRoute();
  return (
    <section role="dialog" aria-modal="true" aria-label="更多" className={styles.sheet}>
      <AnimationBottom offsetY={202} duration={300}>
        <div className={styles.content}>
          <div className={styles.options}>
            {items.map((item) => (
              <Option key={item.text} item={item} />
            ))}
          </div>
          <button type="button" className={styles.cancel} onClick={() => route.close()}>
            取消
          </button>
        </div>
      </AnimationBottom>
    </section>
  );
}

function Option({ item: { text, icon, onTap } }: { item: OptionDialogItem }) {
  const [run] = useSingleRun(onTap);
  return (
    <button type="button" className={styles.option} onClick={() => void run()}>
      <span className={styles.face}>
        <AssetIcon item={{ asset: icon, package: 'moment_detail' }} />
      </span>
      {text}
    </button>
  );
}
