import type { Route } from '../../toolkit/navigator/route';
import { Toast } from '../../ui/toast/toast';
import { hasLeftFamily } from '../has_left_family';

const leftText = '你不是这个家庭的成员，请先复制需要保留的文字';

/** Says on an editor's page why the family doesn't have what is written there. */
export async function tellFailure(page: Route, familyId = '') {
  const tell = (text: string) => page.isOpen && Toast.show(text, { duration: 2 });
  // At once: without a network the server is long in telling why.
  tell('发布失败，请重试');
  if (await hasLeftFamily(familyId)) tell(leftText);
}
