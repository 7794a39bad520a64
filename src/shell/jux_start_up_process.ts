import { MethodChannel } from '../platform/channels/method_channel';

export interface StartUpJob {
  handler(): void;
}

/** Runs the jobs that the host wants done at its own start. So far there are none. */
export class JuxStartUpProcess {
  readonly #channel = new MethodChannel('jux_start_up_process');
  readonly #jobs: StartUpJob[] = [];

  constructor() {
    this.#channel.setMethodCallHandler((method) => {
      if (method === 'doJobs') this.doJobs();
    });
  }

  doJobs() {
    for (const job of this.#jobs) job.handler();
    void this.#channel.invokeMethod('jobsFinished');
  }
}
