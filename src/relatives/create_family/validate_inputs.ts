import type { BabyInfo } from '../../family/baby_info';
import { isNameTooLong } from '../invited/validate_nickname';

/** Tells what is missing or wrong, by field. A kid that is complete has no errors. */
export function validateInputs({ nickname, gender, birthday }: BabyInfo) {
  const errors: Partial<Record<'nickname' | 'gender' | 'birthday', string>> = {};
  const name = nickname.trim();
  if (!name) errors.nickname = '宝贝名字不能为空';
  else if (isNameTooLong(name)) errors.nickname = '名字过长请重新输入';
  if (!gender) errors.gender = '请选择宝贝性别';
  if (!birthday) errors.birthday = '宝贝生日不能为空';
  return errors;
}
