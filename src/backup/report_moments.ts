import { PageAlbumStat } from '../album_state/page_album_stat';
import { MomentControllerManager } from '../moments/cards/moment_controller_manager';
import { MomentCmdManager } from '../moments/engine/moment_cmd_manager';

// What the timelines get from the server, and shouldn't. It is told from when this file is loaded.

MomentControllerManager.deletedMoments.subscribe(({ card, option }) =>
  PageAlbumStat.statUpdateMomentWhenDelete(card, option),
);

MomentCmdManager.applied.subscribe(({ command, moment, userId }) =>
  PageAlbumStat.checkStatHxmCmdFamilyDiff(command, moment, userId),
);
