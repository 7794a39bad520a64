/** Whether a name takes more than 5 Chinese characters or 10 letters. */
export function isNameTooLong(name: string) {
  const chineseLength = name.match(/[\u4e00-\u9fa5]/g)?.length ?? 0;
  return name.length + chineseLength > 10;
}

/** Tells what is wrong with a call-name that the user types. */
export function validateNickname(text: string, existNicks: readonly string[] = []) {
  const name = text.trim();
  if (isNameTooLong(name)) return '名称过长请重新输入（超过5个汉字或10个字母）';
  if (existNicks.includes(name)) return '称呼重复请重新输入';
  return name ? undefined : '称呼不能为空';
}
