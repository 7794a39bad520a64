import type { Route } from '../../toolkit/navigator/route';
import { Toast } from '../../ui/toast/toast';
import { hasLeftFamily } from '../has_left_family';

const leftText = '你不是这个家庭的成员，请先复制需要保留的文字';

/** Says on an editor's page why the family doesn't have what is written there. */
export async function tellFailure(page: Route, familyId = '') {
  const hasLeft = await hasLeftFamily(familyId);
  if (page.isOpen) Toast.show(hasLeft ? leftText : '发布失败，请重试', { duration: 2 });
}
