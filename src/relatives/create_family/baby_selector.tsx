import { type ReactNode, useId } from 'react';
import type { BabyInfo } from '../../family/baby_info';
import { DateUtil } from '../../shell/utils/date_util';
import { showDatePicker } from '../../ui/date_picker/show_date_picker';
import { FieldError } from '../../ui/widgets/field_error';
import { LimitedTextField } from '../../ui/widgets/limited_text_field';
import styles from './baby_selector.module.css';
import { GenderSelector } from './gender_selector';
import { validateInputs } from './validate_inputs';

interface BabySelectorProps {
  babyInfo: BabyInfo;
  /** Gets the fields that are different now. */
  onBabyInfoChanged: (changes: Partial<BabyInfo>) => void;
  /** Whether the fields tell what is missing or wrong. */
  showsErrors: boolean;
  /** Stands above the fields. */
  children?: ReactNode;
}

/** The fields of one kid: gender, name and birthday. */
export function BabySelector({
  babyInfo,
  onBabyInfoChanged,
  showsErrors,
  children,
}: BabySelectorProps) {
  const birthdayErrorId = useId();
  const { nickname, gender, birthday } = babyInfo;
  const errors = showsErrors ? validateInputs(babyInfo) : {};

  const pickBirthday = async () => {
    const date = await showDatePicker(birthday);
    if (date) onBabyInfoChanged({ birthday: date, birthdayPicked: true });
  };

  return (
    <div className={styles.fields}>
      {children}
      <div>
        <GenderSelector
          maleTitle="男宝"
          femaleTitle="女宝"
          gender={gender}
          onSelected={(gender) => onBabyInfoChanged({ gender })}
        />
        <FieldError text={errors.gender} />
      </div>
      <LimitedTextField
        value={nickname}
        onChange={(nickname) => onBabyInfoChanged({ nickname })}
        maxLength={50}
        hint="宝贝名字"
        error={errors.nickname}
      />
      <div>
        <button
          type="button"
          className={styles.birthday}
          aria-label={`宝贝生日 ${getBirthdayText(babyInfo)}`}
          aria-describedby={errors.birthday && birthdayErrorId}
          onClick={pickBirthday}
        >
          {getBirthdayText(babyInfo) || <span className={styles.hint}>宝贝生日</span>}
        </button>
        <FieldError id={birthdayErrorId} text={errors.birthday} />
      </div>
    </div>
  );
}

/** "2021-03-05" as it was loaded, "2021-3-5" as it was picked. */
function getBirthdayText({ birthday, birthdayPicked }: BabyInfo) {
  if (!birthday) return '';
  return birthdayPicked
    ? [birthday.getFullYear(), birthday.getMonth() + 1, birthday.getDate()].join('-')
    : DateUtil.getDateStrByDateTime(birthday, { format: 'YEAR_MONTH_DAY' });
}
