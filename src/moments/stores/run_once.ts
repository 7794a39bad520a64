/** Does the work at the first call, and anew after a failure. All callers get the same result. */
export function runOnce<Result>(work: () => Promise<Result>) {
  let result: Promise<Result> | undefined;
  return () => {
    result ??= work().catch((error) => {
      result = undefined;
      throw error;
    });
    return result;
  };
}
