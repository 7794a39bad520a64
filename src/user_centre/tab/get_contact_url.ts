import { setting } from '../../platform/setting';
import { getServerUrl } from '../../shell/network/addresses';

/** What the page may know of the phone, and how the web view shows it. */
const query = new URLSearchParams({
  zq_param_str: 'wdclkxhcerrcntfjtltzjjnytsudjgsbhdqcuzwwdtjfew',
  zq_biz_str: 'S:custom|C:titlebar_hover_2',
});

/** The web page that tells how to reach the makers of the album. */
export function getContactUrl() {
  const host = getServerUrl(setting('VITE_WEB_APPS_URL'), location.origin);
  return `${host}/apps/LZgt2y4l/routes/6jlj_16w?${query}`;
}
