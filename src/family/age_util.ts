/** Whole years, months and days. Days are below 0 where a month lacks the day of the birth. */
export type Age = [years: number, months: number, days: number];

interface AgeLabelOptions {
  compareDate?: Date;
  /** Leaves out the prefix, and all but the largest unit: "1岁+" */
  simpleInfo?: boolean;
}

/** None before the birth. */
function getAge(birth: Date, { compareDate = new Date() } = {}): Age | undefined {
  if (compareDate < birth) return undefined;
  let years = compareDate.getFullYear() - birth.getFullYear();
  let months = compareDate.getMonth() - birth.getMonth();
  let days = compareDate.getDate() - birth.getDate();
  if (days < 0) {
    const lastMonth = new Date(compareDate.getFullYear(), compareDate.getMonth(), 0);
    days += lastMonth.getDate();
    months--;
  }
  if (months < 0) {
    months += 12;
    years--;
  }
  return [years, months, days];
}

/** A sentence for today. */
function getAgeDesc(birth: Date) {
  const age = getAge(birth);
  if (!age) return '';
  const milestone = getMilestone(age, '岁');
  return milestone ? `宝贝${milestone}啦` : join(...age);
}

/** A label for a day. */
function getMomentTitleAgeDesc(
  birth: Date,
  { compareDate, simpleInfo = false }: AgeLabelOptions = {},
) {
  const age = getAge(birth, { compareDate });
  if (!age) return '';
  const milestone = getMilestone(age, '岁生日');
  if (milestone) return simpleInfo ? milestone : `宝贝${milestone}`;
  return simpleInfo ? getSimpleInfo(...age) : getNormalDateInfo(...age);
}

/** Days count only in the first year. */
function getNormalDateInfo(years: number, months: number, days: number) {
  return join(years, months, years > 0 ? 0 : days);
}

/** The largest unit, with "+" for what it leaves out. */
function getSimpleInfo(years: number, months: number, days: number) {
  if (years > 0) return `${years}岁${months > 0 || days > 0 ? '+' : ''}`;
  if (months > 0) return `${months}个月${days > 0 ? '+' : ''}`;
  return join(0, 0, days);
}

function getMilestone([years, months, days]: Age, birthday: string) {
  if (days !== 0) return '';
  if (months === 0) return years > 0 ? years + birthday : '出生';
  if (years > 0) return '';
  return months === 1 ? '满月' : `${months}个月`;
}

function join(years: number, months: number, days: number) {
  const part = (count: number, unit: string) => (count > 0 ? count + unit : '');
  return part(years, '岁') + part(months, '个月') + part(days, '天');
}

/** The age of children by the calendar, and how it is told. */
export const AgeUtil = {
  getAge,
  getAgeDesc,
  getMomentTitleAgeDesc,
  getNormalDateInfo,
  getSimpleInfo,
};
