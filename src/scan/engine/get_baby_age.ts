const day = 86_400_000;

/** How old kids of these ages were when a media was taken, in years. Unborn ones were 0. */
export function getBabyAgeInMediaTakenTime(time: number, ages: readonly number[]) {
  const years = Math.trunc((Date.now() - time) / day) / 365;
  return ages.map((age) => Math.max(0, age - years));
}
