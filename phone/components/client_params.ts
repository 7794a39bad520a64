import type { Settings } from '../settings';

/** A client parameter by its code of two letters, percent-encoded. */
function getParameter({ values }: Settings, code: string) {
  const known: Record<string, string> = {
    sv: values.build === 'store' ? 'app' : 'test',
    os: values.os === 'ios' ? 'iPhone' : 'Android%20phone',
    ch: 'browser',
    ve: '1.0.0',
  };
  return known[code] ?? code;
}

/** The parameters whose codes stand there one after the other, as "vesv". */
export function getClientParams(settings: Settings, codes: string) {
  const separated = codes.match(/../g) ?? [];
  return Object.fromEntries(separated.map((code) => [code, getParameter(settings, code)]));
}

/** An address has them one by one as "$ve$", or all it wants as "zq_param_str=vesv". */
export function expandClientParams(settings: Settings, url: string) {
  return url
    .replace(/\$([a-z]{2})\$/g, (_, code) => getParameter(settings, code))
    .replace(/\bzq_param_str=([a-z]*)/, (_, codes) =>
      Object.entries(getClientParams(settings, codes))
        .map(([code, value]) => `${code}=${value}`)
        .join('&'),
    );
}
