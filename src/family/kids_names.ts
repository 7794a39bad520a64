type Kids = readonly ({ readonly nickname?: string } | null)[];

/** "A、B、C" */
export function kidsName(kids?: Kids) {
  return getNames(kids).join('、');
}

/** For titles: "A和B", but "A、B、C" */
export function kidsNameV2(kids?: Kids) {
  const names = getNames(kids);
  return names.join(names.length === 2 ? '和' : '、');
}

/** For narrow places: "A、B", "A、B等", with one more "等" for each further kid */
export function concatKidsNick(kids?: Kids) {
  const names = getNames(kids);
  return names.slice(0, 2).join('、') + '等'.repeat(Math.max(names.length - 2, 0));
}

function getNames(kids: Kids = []) {
  return kids.flatMap((kid) => kid?.nickname || []);
}
