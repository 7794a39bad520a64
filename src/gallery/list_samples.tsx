/*
 * Renders the notice for an empty timeline and the tips for its header; the notice gets a button
 * whose tap does nothing.
 */
import { EmptyMoment } from '../timeline/list/empty_moment';
import { ListHeaderTips } from '../timeline/list/list_header_tips';
import { Sample, Samples } from './sample';

/** What a timeline shows besides its cards. */
export function ListSamples() {
  return (
    <Samples title="动态列表">
      <Sample name="EmptyMoment">
        <EmptyMoment buttonText="备份第一张照片" onTap={() => {}} />
      </Sample>
      <Sample name="ListHeaderTips">
        <ListHeaderTips />
      </Sample>
    </Samples>
  );
}
