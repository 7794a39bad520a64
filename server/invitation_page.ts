import type { FastifyInstance, FastifyRequest } from 'fastify';
import { kidsNameV2 } from '../src/family/kids_names';
import { record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { findMember } from './families';
import { escapeHtml, publicPage, sendPage } from './html_page';
import { getOrigin, read } from './requests';

class PageRequest extends record({ code: text('code') }) {}

/** Each is a phone of its own on this machine, and nobody knows to which one a link was sent. */
const phones = ['localhost', 'mama.localhost', 'oma.localhost'];

/** Invitations to a phone number have no code: the app finds them by itself. */
export function getInvitationUrl(request: FastifyRequest, code?: string) {
  return `${getOrigin(request)}/invitation${code ? `?code=${code}` : ''}`;
}

/** What the link of an invitation opens: the way into the app. */
export function addInvitationPage(app: FastifyInstance, { families }: Album) {
  app.get('/invitation', publicPage, async (request, reply) => {
    const { code } = read(PageRequest, request.query);
    const send = (title: string, hint: string, ...more: string[]) =>
      sendPage(reply, {
        style,
        body: `<h1>${escapeHtml(title)}</h1><p>${hint}</p>${more.join('')}`,
      });
    if (code === undefined) {
      const hint = '用收到邀请的手机号登录禾苗册，就能看到邀请。';
      return send('亲友邀请你看宝贝的成长相册', hint, listPhones(request));
    }
    const invitation = families.findByCode(code);
    if (!invitation) {
      reply.code(404);
      return send('邀请已失效', '请亲友重新发送邀请。');
    }
    const family = families.getFamilyOf(invitation);
    const inviter = findMember(family, invitation.invitedBy)?.nickname;
    return send(
      `${inviter}邀请你看${kidsNameV2(family.kids)}的成长相册`,
      '在哪部手机上打开禾苗册？',
      listPhones(request, `?biztype=from_invite&biz_invite_code=${code}`),
      `<p>也可以复制邀请码，再打开禾苗册：</p><code>TQL:${code}</code>`,
    );
  });
}

function listPhones(request: FastifyRequest, link = '') {
  const { protocol, hostname, port } = new URL(getOrigin(request));
  const hosts = phones.includes(hostname) ? phones : [escapeHtml(hostname)];
  const getUrl = (host: string) => `${protocol}//${host}:${port}/${link}`;
  return hosts.map((host) => `<a href="${getUrl(host)}">${host}</a>`).join('');
}

export const style = `
  body {
    max-width: 340px;
    margin: 16vh auto;
    padding: 0 24px;
    color: #2e2b3a;
    font: 15px / 1.6 system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif;
    overflow-wrap: anywhere;
  }
  h1 { font-size: 22px }
  code { user-select: all }
  a + p { margin-top: 32px }
  a {
    display: block;
    margin-top: 12px;
    padding: 12px;
    border-radius: 24px;
    background: #ffec55;
    color: inherit;
    text-align: center;
    text-decoration: none;
  }`;
