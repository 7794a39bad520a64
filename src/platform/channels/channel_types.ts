import type { HostApi } from '../host_api/host_api';
import type { Later } from '../host_api/patterns';

// What `HostApi` says of calls, for those who make them and those who answer.

export type ChannelName = keyof HostApi;

/** The methods that the host answers on a channel. */
export type ToHost<Name extends ChannelName> = HostApi[Name]['toHost'];

/** The methods that the app answers there. */
export type ToApp<Name extends ChannelName> = HostApi[Name] extends { toApp: infer Methods }
  ? Methods
  : object;

/** The channels on which the host tells of events. */
export type EventName = {
  [Name in ChannelName]: 'event' extends keyof ToApp<Name> ? Name : never;
}[ChannelName];

export type EventOf<Name extends EventName> =
  ToApp<Name> extends { event(event: infer Event): void } ? Event : never;

/** What a call of the method carries: one value or nothing. */
export type Args<Method> = Method extends (...args: infer Values) => unknown ? Values : never;

export type Answer<Method> = Method extends (...args: never) => infer Value ? Value : never;

/** Those whose calls are answered at once. */
export type PromptMethod<Methods> = {
  [Method in keyof Methods]: Answer<Methods[Method]> extends Later<unknown> ? never : Method;
}[keyof Methods & string];

export type LateMethod<Methods> = Exclude<keyof Methods & string, PromptMethod<Methods>>;

export type LateAnswer<Method> = Answer<Method> extends Later<infer Value> ? Value : never;

/** All calls that there can be, each as its method and its value. */
export type Call<Methods> = {
  [Method in keyof Methods]: [
    method: Method,
    value: Args<Methods[Method]> extends [infer Value] ? Value : null,
  ];
}[keyof Methods];

/** A function for each method, which may take its time. */
export type Answers<Methods> = {
  readonly [Method in keyof Methods]: (
    ...args: Args<Methods[Method]>
  ) => Given<Answer<Methods[Method]>>;
};

type Given<Value> = [Value] extends [Later<infer LateValue>]
  ? LateValue | Promise<LateValue>
  : Value | Promise<Value>;
