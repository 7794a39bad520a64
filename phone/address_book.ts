/*
 * Fills the phone's address book with a fixed list of people, followed by made-up ones until the
 * count is reached. Everything is derived from the index, so the same count gives the same book.
 */
import type { PhoneContact } from '../src/platform/host_api/host_api';

/** Whom every phone knows. The first three are those whom the panel logs in. */
const people = [
  ['L', '李小雨', '138 0000 0001'],
  ['C', '陈建国', '+86 138 0000 0002'],
  ['W', '王桂花', '138\u00a00000\u00a00003'],
  ['M', '妈妈', '86 13800000004'],
  ['N', '奶奶', '(138) 0000-0005'],
  ['Z', '张伟', '13800000006'],
  ['Z', '张伟', '+8613800000007'],
  ['S', '社区医院', '(010) 8888-6666'],
  ['E', 'Emily', '+1 380 000 0000'],
  ['#', '4S店小刘', '138-0000-0008'],
] as const;

/** One for each letter with which Chinese names begin. */
const surnames = Object.entries({
  A: '安',
  B: '白',
  C: '蔡',
  D: '董',
  E: '鄂',
  F: '方',
  G: '郭',
  H: '何',
  J: '江',
  K: '孔',
  L: '林',
  M: '马',
  N: '倪',
  O: '欧',
  P: '潘',
  Q: '钱',
  R: '任',
  S: '孙',
  T: '唐',
  W: '吴',
  X: '徐',
  Y: '杨',
  Z: '赵',
});

/**
 * Picked by index, so a character here has to be a single UTF-16 unit.
 */
const [firstNames, secondNames] = ['文思雨佳子宇晓明嘉建海春国志', '轩涵航琪杰敏丽华强涛静燕芳平'];

/** So many contacts, by their letters. */
export function createAddressBook(count: number): PhoneContact[] {
  const known = people.map(([firstLetter, fullName, phoneNumber]) => ({
    firstLetter,
    fullName,
    phoneNumber,
  }));
  const others = Array.from({ length: Math.max(0, count - known.length) }, (_, index) => {
    // The lists turn at different speeds to vary the names. Index 25 gives surname 2, first name
    // 11 and second name 8: 蔡春强, 13900000025.
    const [firstLetter, surname] = surnames[index % surnames.length] ?? ['#', ''];
    const first = firstNames[index % firstNames.length];
    const second = secondNames[Math.trunc(index / 3) % secondNames.length];
    const phoneNumber = `139${String(index).padStart(8, '0')}`;
    return { firstLetter, fullName: `${surname}${first}${second}`, phoneNumber };
  });
  const getPlace = ({ firstLetter }: PhoneContact) =>
    'ABCDEFGHIJKLMNOPQRSTUVWXYZ#'.indexOf(firstLetter);
  // Cut before sorting: a count of 3 keeps the first three people and gives them as C, L, W. Under
  // one letter the known ones stay ahead, as the sort is stable.
  return [...known, ...others].slice(0, count).sort((a, b) => getPlace(a) - getPlace(b));
}
