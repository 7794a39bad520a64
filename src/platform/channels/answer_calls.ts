import { ChannelError } from './channel_error';
import type { Answers, ChannelName, ToHost } from './channel_types';
import type { CallHandler } from './messenger';

/** Has each call to a component of the host answered by the function of its name. */
export function answerCalls<Name extends ChannelName>(
  channel: Name,
  answers: NoInfer<Answers<ToHost<Name>>>,
): CallHandler {
  const functions = new Map<string, (value: unknown) => unknown>(Object.entries(answers));
  return (method, value) => {
    const answer = functions.get(method);
    if (answer) return answer(value);
    throw new ChannelError(ChannelError.notImplemented, `"${channel}" has no "${method}"`);
  };
}
