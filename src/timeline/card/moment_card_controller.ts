import { CardController } from '../../feed/list/card_controller';

/** That of one family's timeline, by which its cards know whose album they lie in. */
export class MomentCardController extends CardController {
  constructor(readonly familyId: string) {
    super();
  }
}
