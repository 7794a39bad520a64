/*
 * Runs the whole soak test: it opens the families on one server, then lets all parents play while
 * servers are killed and the disk fills up, and finally checks what is left. The parents go on
 * until the killing and the filling are over. Wrong answers, servers that ended by themselves and
 * the findings of the last checks are gathered in one list of faults, which decides the exit code.
 */
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { Random } from '../../phone/gallery/random';
import { checkData, checkFamily } from './check_album';
import { Disk } from './disk';
import { Parent } from './parent';
import { logIn, Phone } from './phone';
import { Servers } from './servers';

const familyCount = 10;
const killsPerServer = 25;

/** 20 phones, two servers that are killed 50 times, and a disk that is full for a while. */
export async function play(folder: string, seed: number, isSmallDisk: boolean) {
  console.log(`Seed ${seed}`);
  const start = Date.now();
  const dataPath = join(folder, 'album.db');
  const disk = new Disk(folder);
  const servers = new Servers(dataPath, disk);
  // Each generator gets a seed of its own. Ten families take four each and the two killers one
  // each, so seed 7 uses 7000 to 7041 and never meets the numbers of seed 8.
  let seeds = seed * 1000;
  const createRandom = () => new Random(seeds++);
  const faults: string[] = [];

  async function openFamily(url: string, number: number) {
    const phones: Phone[] = [];
    for (const i of [2 * number, 2 * number + 1]) {
      const credentials = await logIn(url, String(13800000000 + i));
      phones.push(new Phone(`p${i}`, servers, disk, createRandom(), credentials));
    }
    const [mama, papa] = phones as [Phone, Phone];
    // The disk isn't filled yet at this time, so a phone can't give up here: there is a first
    // success, or an error is thrown.
    const insist = async (
      phone: Phone,
      call: string,
      query: Record<string, string>,
      sent: object,
    ) => (await phone.insist(call, query, sent)).successes[0];
    const kids = [{ nickname: '小米', borned_date: 1.5e12 }];
    const sent = { role_type: 'mother', kids };
    const { family_id } = await insist(mama, 'POST family/info', {}, sent);
    const role = { role_type: 'father', nickname: '爸爸' };
    const code = 'POST family/invitations/by_invite_code';
    const { invitation } = await insist(mama, code, { family_id }, role);
    const join = [{ family_id, invite_id: invitation.invite_id, ...role }];
    await insist(papa, 'POST family/invitations/join', {}, join);
    const parents = [
      new Parent(mama, papa, family_id, createRandom()),
      new Parent(papa, mama, family_id, createRandom()),
    ];
    return { familyId: family_id as string, phones, parents };
  }

  async function fillDisk() {
    if (!isSmallDisk) return console.log('Skipped: the full disk, which needs "unshare" and tmpfs');
    await sleep(15_000);
    // First only uploads are refused.
    await disk.fill(50 * 2 ** 20, 4000);
    await sleep(5000);
    // With no room at all any call may be refused, and a server may fail to start, without this
    // being a fault. The filling before excuses uploads alone.
    await disk.fill(0, 8000);
  }

  try {
    const first = await servers.start();
    const families = [];
    for (let i = 0; i < familyCount; i++) families.push(await openFamily(first, i));
    // From here on killOften brings its own servers, and this one would otherwise survive all the
    // kills.
    await servers.kill(first);

    let isOver = false;
    const playing = families.flatMap(({ parents }) =>
      parents.map(async (parent) => {
        // A parent stops after three errors, while the others play on. Each error is caught here,
        // so waiting for the players can't fail because of one.
        for (let wrongs = 0; !isOver && wrongs < 3; ) {
          await parent.playMoments().catch((error) => {
            wrongs++;
            faults.push(String(error));
          });
        }
      }),
    );
    const killing = [1, 2].map(() => servers.killOften(killsPerServer, createRandom()));
    await Promise.all([...killing, fillDisk()]);
    isOver = true;
    await Promise.all(playing);

    // The check talks to a freshly started server, which can't answer from the memory of an
    // earlier one.
    await servers.killAll();
    await servers.start();
    const results = await Promise.all(families.map(checkFamily));
    const sum = (count: (result: (typeof results)[number]) => number) =>
      results.reduce((total, result) => total + count(result), 0);
    faults.push(...results.flatMap((result) => result.faults), ...checkData(dataPath));
    faults.push(...servers.failures);
    const phones = families.flatMap((family) => family.phones);
    const silences = phones.reduce((total, phone) => total + phone.silences, 0);
    const refusals = phones.reduce((total, phone) => total + phone.refusals, 0);
    const tried = families.flatMap(({ parents }) => parents.flatMap(({ moments }) => moments));
    console.log(
      `${servers.kills} kills, ${silences} calls without an answer, ${refusals} refused for the disk`,
    );
    console.log(
      `${tried.length} moments tried, ${sum(({ moments }) => moments)} there with ${sum(({ files }) => files)} files`,
    );
  } finally {
    await servers.killAll();
  }
  for (const fault of faults.slice(0, 20)) console.error(fault);
  const time = Math.round((Date.now() - start) / 1000);
  console.log(
    `${faults.length === 0 ? 'Nothing lost' : `${faults.length} faults`} after ${time} s`,
  );
  if (faults.length > 0) process.exitCode = 1;
}
