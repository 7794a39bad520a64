import { ChannelError } from '../platform/channels/channel_error';
import { MethodChannel } from '../platform/channels/method_channel';
import { device } from '../platform/device';

/** Texts that go out with an event. */
export type UserTrackParams = Record<string, string | null | undefined>;

/** The kind of an event. */
export interface UserTrackGMObject {
  type: string;
  eventId: number;
}

/** The last two of the four codes that tell where something happened: section and item. */
interface PositionCodes {
  spmc?: string;
  spmd?: string;
}

const channel = new MethodChannel('zq.flarn.io/userTrack');
const commitUtTypes = ['click', 'expose', 'custom', 'enter', 'updateNextProp'];

/** Reports to the host how one page, or one part of the app, is used. */
export class UserTrack {
  spmb: string;
  pageName: string;
  /** Goes out with every event and page entry. */
  common: UserTrackParams | Promise<UserTrackParams>;
  /** The properties of the last page entry. */
  params: UserTrackParams = {};

  constructor(
    readonly spma: string,
    {
      common = {},
      pageName = '',
      spmb = '',
    }: Partial<Pick<UserTrack, 'common' | 'pageName' | 'spmb'>> = {},
  ) {
    this.common = common;
    this.pageName = pageName;
    this.spmb = spmb;
  }

  click(name: string, params: UserTrackParams = {}, codes?: PositionCodes) {
    return this.#track(name, { type: 'click', eventId: 2101 }, params, codes);
  }

  expose(name: string, params: UserTrackParams = {}, codes?: PositionCodes) {
    return this.#track(name, { type: 'expose', eventId: 2201 }, params, codes);
  }

  custom(name: string, params: UserTrackParams = {}, codes?: PositionCodes) {
    return this.#track(name, { type: 'custom', eventId: 19999 }, params, codes);
  }

  /** A custom event that iOS takes as it is. */
  originalCustom(name: string, params: UserTrackParams = {}, codes?: PositionCodes) {
    const type = device.isIos ? 'originalCustom' : 'custom';
    return this.#track(name, { type, eventId: 19999 }, params, codes);
  }

  #track(
    name: string,
    kind: UserTrackGMObject,
    params: UserTrackParams,
    { spmc, spmd }: PositionCodes = {},
  ) {
    addMissing(params, { spmc: spmc ?? null, spmd: spmd ?? null });
    return this.record(name, kind, params);
  }

  /** Sends one event. What the tracker adds to the parameters stays in the caller's map. */
  async record(comName: string, { type, eventId }: UserTrackGMObject, params: UserTrackParams) {
    Object.assign(params, await this.common);
    const { spma, spmb, pageName } = this;
    const spm = [spma, spmb, params.spmc ?? '0', params.spmd ?? '0'].join('.');
    addMissing(params, { spm, spma, spmb });
    const method = commitUtTypes.includes(type) ? 'commitut' : 'customAdvance';
    const event = { type, eventId, name: pageName, pageName, comName, arg1: comName, params };
    return ifThere(channel.invokeMethod(method, event));
  }

  /** Tells that the page has been entered. A "pageName" among its properties renames the tracker. */
  async launch({ params = {}, spmb }: { params?: UserTrackParams; spmb?: string } = {}) {
    this.params = params;
    const properties = { ...(await this.common), ...params };
    if (typeof properties.pageName === 'string') {
      this.pageName = properties.pageName;
      delete properties.pageName;
    }
    if (spmb) this.spmb = spmb;
    const { pageName } = this;
    const spm = `${this.spma}.${this.spmb}.0.0`;
    Object.assign(properties, {
      functype: 'page',
      funcId: '2001',
      flarn: '1',
      _toUT: '2',
      'spm-cnt': spm,
      spm,
    });

    await this.pageDisAppear();
    await this.pageAppear();
    const event = {
      type: 'enter',
      eventId: -1,
      name: pageName,
      pageName,
      comName: '',
      arg1: '',
      arg2: '',
      arg3: '',
      param: properties,
      params: properties,
    };
    return ifThere(channel.invokeMethod('commitut', event));
  }

  /** Enters the page again with the properties of the last time. */
  relaunch() {
    return this.launch({ params: this.params });
  }

  pageAppear() {
    return ifThere(channel.invokeMethod('pageAppear'));
  }

  pageDisAppear() {
    return ifThere(channel.invokeMethod('pageDisAppear'));
  }

  /** Replaces the common parameters. A tracker without a name takes theirs. */
  async setCommon(common: UserTrack['common']) {
    this.common = common;
    const { pageName } = await common;
    if (pageName && !this.pageName) this.pageName = pageName;
  }
}

function addMissing(params: UserTrackParams, entries: UserTrackParams) {
  for (const [key, value] of Object.entries(entries)) {
    if (!(key in params)) params[key] = value;
  }
}

/** Gives the tracker's answer, and null where there is no tracker. */
async function ifThere(answer: Promise<void>) {
  try {
    return await answer;
  } catch (error) {
    const isMissing =
      error instanceof ChannelError &&
      [ChannelError.notImplemented, ChannelError.disconnected].includes(error.code);
    if (!isMissing) throw error;
    console.info(error.message);
    return null;
  }
}
