import { showBottomSheet } from '../dialog/show_bottom_sheet';
import { DatePicker } from './date_picker';

/** Lets the user choose a day. Gives its local midnight, nothing if the user has chosen none. */
export function showDatePicker(initialDate = new Date()): Promise<Date | undefined> {
  const sheet = showBottomSheet<Date>('选择日期', (route) => (
    <DatePicker initialDate={initialDate} onClose={(date) => route.close(date)} />
  ));
  return sheet.result;
}
