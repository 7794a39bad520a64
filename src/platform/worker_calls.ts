type Answer<Result> = { readonly result: Result } | { readonly error: unknown };

/** Gives the way to a worker that answers with `answerCalls`. It starts with the first call. */
export function connectWorker<Input, Result>(start: () => Worker) {
  let loading: Promise<Worker> | undefined;

  function load() {
    const worker = start();
    return new Promise<Worker>((resolve, reject) => {
      worker.onmessage = () => resolve(worker);
      // The next call tries again.
      worker.onerror = () => {
        loading = undefined;
        reject(new Error("A worker's code can not be loaded"));
      };
    });
  }

  return async (input: Input) => {
    loading ??= load();
    const worker = await loading;
    const { port1, port2 } = new MessageChannel();
    const answer = await new Promise<Answer<Result>>((resolve) => {
      port1.onmessage = ({ data }) => resolve(data);
      worker.postMessage(input, [port2]);
    });
    port1.close();
    if ('error' in answer) throw answer.error;
    return answer.result;
  };
}

/** Answers the page's calls in a worker, also several at a time. */
export function answerCalls<Input>(step: (input: Input) => unknown) {
  addEventListener('message', async ({ data, ports: [port] }) => {
    try {
      const result = await step(data);
      // A picture would be copied, and the worker's own one stay for long.
      port?.postMessage({ result }, result instanceof ImageBitmap ? [result] : []);
    } catch (error) {
      port?.postMessage({ error });
    }
  });
  postMessage('ready');
}
