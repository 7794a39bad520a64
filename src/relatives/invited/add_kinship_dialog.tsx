import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { RoleType } from '../../family/role_type';
import { useRoute } from '../../toolkit/navigator/use_route';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { FieldError } from '../../ui/widgets/field_error';
import { LimitedTextField } from '../../ui/widgets/limited_text_field';
import styles from './add_kinship_dialog.module.css';
import { RelationshipSelectorPlus } from './relationship_selector_plus';
import { SubArrowTitle } from './sub_arrow_title';
import { validateNickname } from './validate_nickname';

const closeIcon = { asset: 'assets/close.svg', package: 'vog_invitation' };

/** What the kids call somebody, and the role key that goes with it. */
export type RoleInfo = Pick<RoleType, 'nickname' | 'roleType'>;

/** What the chooser tells the page around it. */
export interface AddKinShipController {
  /** Whether the choice will do. If not, the user sees why. */
  validate(): boolean;
  getCurrentRoleInfo(): RoleInfo | undefined;
}

interface AddKinshipDialogProps {
  ref?: Ref<AddKinShipController>;
  /** Without any the user types a call-name. */
  roleList?: RoleType[];
  /** The choice to begin with. It needn't be in the list. */
  initRole?: RoleInfo;
  /** The role key for a typed name that tells none. */
  otherRoleType?: string | undefined;
  /** The call-names that others in the family have. */
  existNicks?: readonly string[];
  enableCustomRoleType?: boolean;
  onRoleChange?: (role: RoleInfo, isValid: boolean) => void;
  title?: string;
  /** For a chooser in a dialog: a button that closes it. */
  hasCloseBtn?: boolean;
  /** What stands below the chooser, such as a button. */
  children?: ReactNode;
}

/** Asks what the kids call somebody: one of the usual names, or one that the user types. */
export function AddKinshipDialog({
  ref,
  roleList,
  initRole,
  otherRoleType = initRole?.roleType,
  existNicks,
  enableCustomRoleType,
  onRoleChange,
  title,
  hasCloseBtn,
  children,
}: AddKinshipDialogProps) {
  const route = useRoute();
  const roles = roleList && RoleType.filterRoleTypes(roleList, existNicks);
  const [role, setRole] = useState(initRole);
  /** Only what the user types is judged, and no choice at all. */
  const [isJudged, setJudged] = useState(false);
  const isSelected = ({ nickname }: RoleType) => !isJudged && nickname === role?.nickname;
  const selected = roles?.find(isSelected);
  const error = isJudged ? validateNickname(role?.nickname ?? '', existNicks) : undefined;
  const [isFieldOpen, setFieldOpen] = useState(initRole !== undefined && !selected);
  const hasField = isFieldOpen || (!roles && enableCustomRoleType);
  const field = useRef<HTMLDivElement>(null);

  useImperativeHandle(ref, () => ({
    validate() {
      if (!role) setJudged(true);
      return role !== undefined && error === undefined;
    },
    getCurrentRoleInfo: () => role,
  }));

  const choose = ({ nickname, roleType }: RoleInfo, isTyped: boolean) => {
    setRole({ nickname, roleType });
    setJudged(isTyped);
    const isValid = !isTyped || validateNickname(nickname, existNicks) === undefined;
    onRoleChange?.({ nickname, roleType }, isValid);
  };

  const toggleField = () => {
    flushSync(() => setFieldOpen(!isFieldOpen));
    // With large text it opens below the screen's edge.
    field.current?.scrollIntoView({ block: 'nearest' });
  };

  return (
    <div className={styles.chooser}>
      {hasCloseBtn && (
        <button
          type="button"
          className={styles.close}
          aria-label="关闭"
          onClick={() => route.close()}
        >
          <AssetIcon item={closeIcon} width={20} height={20} color="var(--emphasis30)" />
        </button>
      )}
      {title && <h2 className={styles.title}>{title}</h2>}
      {roles && (
        <RelationshipSelectorPlus
          roleList={roles}
          selected={selected}
          onSelected={(chosen) => choose(chosen, false)}
        />
      )}
      {!hasField && <FieldError text={error} />}
      {roles && enableCustomRoleType && (
        <button
          type="button"
          className={styles.other}
          aria-expanded={isFieldOpen}
          onClick={toggleField}
        >
          <SubArrowTitle title="以上都不是" isExpanded={isFieldOpen} />
        </button>
      )}
      {hasField && (
        <div ref={field} className={styles.field}>
          <LimitedTextField
            value={selected ? '' : (role?.nickname ?? '')}
            onChange={(nickname) => {
              const isProposed = nickname === initRole?.nickname;
              const typed = RoleType.getRoleType(nickname, otherRoleType);
              choose({ nickname, roleType: isProposed ? initRole.roleType : typed }, true);
            }}
            maxLength={50}
            hint="请输入宝贝对TA的称呼"
            error={error}
          />
        </div>
      )}
      {children}
    </div>
  );
}
