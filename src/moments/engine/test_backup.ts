import { vi } from 'vitest';
import { FamilyData } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { UploadState } from '../../platform/host_api/upload_channel';
import { connectTestHost } from '../../platform/test_host';
import { MomentStatus } from '../feed_item';
import type { MomentItem } from '../media/moment_item';

const { Uploaded, Failed } = UploadState;

interface SentMedia {
  readonly index: number;
  readonly client_id: string;
  readonly src_file_type: number;
  readonly fid?: string;
  readonly poster_fid?: string;
  readonly gone?: boolean;
}

interface Sent {
  readonly client_id: string;
  readonly moment_time: number;
  readonly content: { readonly text: string; readonly files: readonly SentMedia[] };
  readonly once?: boolean;
}

type ServerMoment = Sent & { id: string; files: SentMedia[]; isDeleted: boolean };

/** The phone's uploader and the album's server, as tests of one family's backup play them. */
export class TestBackup {
  readonly familyId = crypto.randomUUID();
  readonly moments: ServerMoment[] = [];
  /** What the uploader was told to do, in words. */
  readonly told: string[] = [];
  /** What the server was asked for. */
  readonly requests: string[] = [];
  /** How uploads end, by their files. Others succeed. */
  readonly failures = new Map<string, object>();
  /** Whether the server's answers get lost, or the requests before it has heard them. */
  loses: 'answers' | 'requests' | undefined;
  /** A text that the server takes in no moment. */
  refusedText: string | undefined;
  readonly #phone = connectTestHost();
  #uid = '7';
  readonly #files = new Map<string, string>();

  constructor() {
    this.#phone.handle('zq_account_plugin', (method) =>
      method === 'currentAccountInfo' ? { uid: this.#uid } : 'any',
    );
    this.#phone.handle('jux_baseframework_plugin', (method) =>
      method === 'getXdvid' ? 'phone' : null,
    );
    for (const name of ['zq.flarn.io/userTrack', 'jux_hxm_plugin']) {
      this.#phone.handle(name, () => null);
    }
    this.#phone.handle('jux_media_plugin', (method) =>
      method === 'loadMediasWithOption' ? { result: 'success', medias: [] } : null,
    );
    this.#phone.handle('jux_qiv_plugin', (method, args) => this.#upload(method, args as never));
    const families = FamilyData.fromJson({ data: [{ family_id: this.familyId }] });
    vi.spyOn(FamilyModel, 'lastFamilies', 'get').mockReturnValue(families);
    vi.spyOn(window, 'fetch').mockImplementation((url, init) => this.#answer(String(url), init));
  }

  /** Tells the app that somebody else uses it. */
  async logIn(uid: string) {
    this.#uid = uid;
    await this.#phone.call('zq_account_plugin', 'onAccountLoginSuccess', {});
  }

  /** Gives a moment what it has once the server has created it. */
  create(moment: MomentItem) {
    const files = moment.medias.map(({ mediaType = 1 }, index) => ({
      index,
      client_id: `phone/${index}`,
      src_file_type: mediaType,
    }));
    const { id } = this.#create({
      client_id: `phone/${moment.momentId}`,
      moment_time: 1000,
      content: { text: '', files },
    });
    moment.momentId = id;
    for (const [index, media] of moment.medias.entries()) {
      Object.assign(media, { clientId: `phone/${index}`, serverIndex: index });
    }
  }

  /** Gives the id of an upload that the phone has. */
  addRecord(momentId: string, path: string) {
    const recordId = crypto.randomUUID();
    this.#files.set(recordId, `${momentId} ${path}`);
    return recordId;
  }

  /** As when the phone's data were cleared. */
  forgetRecords() {
    this.#files.clear();
  }

  /** Has the phone tell something of a file. */
  async report(recordId: string, report: object) {
    const file = this.#files.get(recordId) ?? '';
    const [parent_id = '', path] = file.split(' ');
    const known = { space_id: parent_id && this.familyId, parent_id, record_id: recordId };
    const event = { ...known, fid: '', state: Uploaded, fail_code: 0, total_time: 1, ...report };
    if (event.state === Uploaded) event.fid = path ?? '';
    await this.#phone.call('jux_qiv_plugin', 'onUploadStateChange', event);
  }

  #upload(method: string, args: { data: Upload[]; action: string; record_ids: string[] }) {
    if (method === 'createUpload') {
      const ids = args.data.map(({ parent_id, file_path, ext_info }) => {
        const path = file_path + (ext_info.is_video_cover ? '.cover' : '');
        return this.addRecord(parent_id, path);
      });
      this.told.push(`create ${ids.length}`);
      return { data: ids.map((record_id) => ({ record_id })) };
    }
    if (method === 'deleteUpload') {
      for (const id of args.record_ids) this.#files.delete(id);
      this.told.push(`delete ${args.record_ids.length}`);
    }
    if (method !== 'handleUpload') return null;
    this.told.push(`${args.action} ${args.record_ids.length}`);
    if (args.action === 'resume') for (const id of args.record_ids) void this.#send(id);
    return null;
  }

  #send(recordId: string) {
    const path = this.#files.get(recordId)?.split(' ')[1];
    if (path === undefined) return this.report(recordId, { state: Failed });
    return this.report(recordId, this.failures.get(path) ?? {});
  }

  async #answer(address: string, { method, body }: RequestInit = {}) {
    const { pathname, searchParams } = new URL(address);
    const call = `${method} ${pathname.split('/').slice(-2).join('/')}`;
    this.requests.push(call);
    if (this.loses === 'requests') throw new TypeError('No connection');
    const sent = typeof body === 'string' ? JSON.parse(body) : undefined;
    const isRefused = this.refusedText && String(body).includes(this.refusedText);
    if (isRefused) return Response.json({ code: 400 }, { status: 400 });
    const data = this.#work(call, sent, searchParams);
    if (this.loses === 'answers') throw new TypeError('No connection');
    return Response.json({ code: 0, status: 200, data });
  }

  #work(call: string, sent: unknown, query: URLSearchParams) {
    if (call === 'POST precreate/multi') return (sent as Sent[]).map((one) => this.#create(one));
    if (call === 'DELETE multi/del') {
      const found = this.moments.filter(({ id, client_id }) =>
        [id, client_id].some((name) => (sent as string[]).includes(name)),
      );
      const phoneIds = query.get('phone_ids')?.split(',') ?? [];
      const isToCome = ({ fid, client_id }: SentMedia) =>
        !fid && phoneIds.some((id) => client_id.startsWith(`${id}/`));
      for (const each of found) each.isDeleted = each.files.every(isToCome);
      return found.map((moment) => showCard(this.familyId, moment));
    }
    if (call === 'POST multi/get') {
      return (sent as { moment_id: string }[]).map(({ moment_id }) => {
        const moment = this.moments.find(({ id }) => id === moment_id);
        return moment && showCard(this.familyId, moment);
      });
    }
    const moment = this.moments.find(({ id }) => id === query.get('moment_id'));
    if (!moment) return {};
    if (call === 'PATCH moment/edit') {
      const known = new Map(moment.files.map((file) => [file.index, file]));
      moment.files = (sent as Sent).content.files.map((file) => known.get(file.index) ?? file);
    }
    if (call === 'PATCH moment/finish') {
      const files = new Map((sent as Sent).content.files.map((file) => [file.index, file]));
      moment.files = moment.files
        .filter(({ index }) => !files.get(index)?.gone)
        .map((file) => ({ ...file, ...files.get(file.index) }));
    }
    return showCard(this.familyId, moment);
  }

  #create(sent: Sent) {
    const known = this.moments.find(
      ({ client_id, isDeleted }) => client_id === sent.client_id && (sent.once || !isDeleted),
    );
    if (known) return showCard(this.familyId, known);
    const id = `${this.familyId}-${this.moments.length + 1}`;
    const moment = { ...sent, id, files: [...sent.content.files], isDeleted: false };
    this.moments.push(moment);
    return showCard(this.familyId, moment);
  }
}

interface Upload {
  readonly parent_id: string;
  readonly file_path: string;
  readonly ext_info: { readonly is_video_cover: boolean };
}

const isWhole = ({ src_file_type, fid, poster_fid }: SentMedia) =>
  Boolean(fid && (src_file_type === MediaType.photo || poster_fid));

function showCard(family_id: string, { id, moment_time, files, isDeleted }: ServerMoment) {
  const status = files.every(isWhole) ? MomentStatus.complete : MomentStatus.preCreated;
  return {
    id,
    family_id,
    status: isDeleted ? MomentStatus.deleted : status,
    publish_time: moment_time,
    rank: String(moment_time),
    thumbnails: files.map(({ fid, poster_fid, ...file }) => ({
      ...file,
      fid: file.src_file_type === MediaType.video ? poster_fid : fid,
    })),
    videos: files.filter((file) => file.src_file_type === MediaType.video && file.fid),
  };
}
