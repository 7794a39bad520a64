/*
 * Builds three banner objects once, when the module loads, and shows what their build methods
 * return under their names. Two are made by noticeChange from a notice, one of them empty, the
 * third by its constructor.
 */
import { InviteFamilyWidget } from '../interactions/messages/invite_family_widget';
import { MessageUploadSuccessWidget } from '../interactions/messages/message_upload_success_widget';
import { PublishMomentWidget } from '../interactions/messages/publish_moment_widget';
import { assetUrl } from '../ui/asset_url';
import { Sample, Samples } from './sample';

/**
 * Makes the address absolute, based on the page's own, in case assetUrl gives a relative one.
 */
const url = new URL(assetUrl('assets/welcome.png', 'user'), location.href).href;

const widgets = {
  PublishMomentWidget: PublishMomentWidget.noticeChange(
    { body: { text: '家人发布了3条以前的记录', image: { url } } },
    '',
  ),
  InviteFamilyWidget: InviteFamilyWidget.noticeChange({}),
  MessageUploadSuccessWidget: new MessageUploadSuccessWidget({
    text: '成功发布，其中有12条以前的记录',
    type: 0,
    moment_list: [],
    family_id: '',
  }),
};

/** The banners above a timeline, with their own texts. */
export function MessageSamples() {
  return (
    <Samples title="消息">
      {Object.entries(widgets).map(([name, widget]) => (
        <Sample key={name} name={name}>
          {widget.build()}
        </Sample>
      ))}
    </Samples>
  );
}
