/*
 * Draws one button per role and reports a tap through `onSelected`, but keeps no choice itself. A
 * role looks pressed only once the caller passes it back as `selected`.
 */
import type { RoleType } from '../../family/role_type';
import styles from './relationship_selector_plus.module.css';

interface RelationshipSelectorPlusProps {
  roleList: readonly RoleType[];
  /**
   * Compared by identity, so it has to be an object out of `roleList`; an equal copy marks
   * nothing.
   */
  selected: RoleType | undefined;
  onSelected: (role: RoleType) => void;
}

/** Roles to choose one from. */
export function RelationshipSelectorPlus({
  roleList,
  selected,
  onSelected,
}: RelationshipSelectorPlusProps) {
  return (
    <div className={styles.grid}>
      {roleList.map((role) => (
        <button
          key={role.nickname}
          type="button"
          className={styles.role}
          aria-pressed={role === selected}
          onClick={() => onSelected(role)}
        >
          {role.nickname}
        </button>
      ))}
    </div>
  );
}
