/** How much memory the work on one file may take, in bytes. */
const maxMemory = 1e9;

/** At once: an orderly exit would wait for the threads that are at work on a picture. */
const end = () => process.kill(process.pid, 'SIGKILL');

/**
 * For programs that `program.ts` starts: does what the server asks for, one file after the other, and
 * answers nothing where the file doesn't let it. Ends with the server, and where the system fails, as
 * on a full disk.
 * @template Question
 * @param {(question: Question) => Promise<object>} work
 */
export function answerServer(work) {
  process.on('disconnect', end);
  process.on('message', async (question) => {
    const before = process.memoryUsage.rss();
    const timer = setInterval(() => {
      if (process.memoryUsage.rss() - before > maxMemory) end();
    }, 50);
    const answer = await work(/** @type {Question} */ (question)).catch((error) => {
      if (error.errno) end();
      return null;
    });
    clearInterval(timer);
    process.send?.(answer);
  });
  process.send?.('ready');
}
