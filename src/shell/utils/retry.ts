interface RetryOptions<Result> {
  function: () => Promise<Result>;
  /** How often it is tried at most, the first time included. */
  numberOfRetries?: number;
  /** The wait after each failure, in milliseconds. */
  delayToRetry?: number;
  message?: string;
}

/** Every try has failed. */
export class AggregatedException extends Error {
  override name = 'AggregatedException';

  constructor(
    message: string,
    readonly exceptions: readonly Error[],
  ) {
    super(message);
  }

  get lastException() {
    return this.exceptions.at(-1);
  }

  get numberOfExceptions() {
    return this.exceptions.length;
  }

  override toString() {
    return this.exceptions.map((exception) => `${exception}\\`).join('');
  }
}

/** Tries until it succeeds. A fault in the program is no reason to try again and fails at once. */
export async function retry<Result>({
  function: attempt,
  numberOfRetries = 3,
  delayToRetry = 500,
  message = '',
}: RetryOptions<Result>): Promise<Result> {
  const exceptions: Error[] = [];
  while (exceptions.length < numberOfRetries) {
    try {
      return await attempt();
    } catch (error) {
      if (!isException(error)) throw error;
      exceptions.push(error);
      console.info(`${message}:  retry - ${exceptions.length}`);
      await new Promise((resolve) => setTimeout(resolve, delayToRetry));
    }
  }
  throw new AggregatedException(message, exceptions);
}

// Text that can't be parsed is no fault of ours. `HttpClient` fails with errors of its own.
const faults = [TypeError, ReferenceError, RangeError];

function isException(error: unknown): error is Error {
  return error instanceof Error && !faults.some((fault) => error instanceof fault);
}
