/** Waits for what the host answers. A call that doesn't reach it counts as a failure without a reason. */
export function getAnswer<Answer>(
  type: new () => Answer,
  call: (callback: (answer: Answer) => void) => Promise<unknown>,
) {
  return new Promise<Answer>((resolve) => {
    call(resolve).catch(() => resolve(new type()));
  });
}
