import { ChangeNotifier } from '../../platform/change_notifier';

interface Selection {
  readonly total_count: number;
  readonly title: string;
}

/** Tells how many photos are chosen, and what the button for them says. */
class FilePickerNotifier extends ChangeNotifier<{ readonly code: 0; readonly data: Selection }> {
  onMediaSelected(totalCount: number, title: string) {
    this.notify({ code: 0, data: { total_count: totalCount, title } });
  }
}

export const filePickerNotifier = new FilePickerNotifier();
