import type { ReactNode, Ref } from 'react';
import { RouteAwareUserTrackWidget } from '../telemetry/page_track/route_aware_user_track_widget';
import { TitledPage } from '../ui/widgets/titled_page';

interface SamplePageProps {
  title: string;
  /** Tells the page apart in what is tracked. */
  name: string;
  content?: Ref<HTMLElement>;
  children: ReactNode;
}

/** A tracked page of samples. */
export function SamplePage({ name, ...page }: SamplePageProps) {
  return (
    <RouteAwareUserTrackWidget
      delegate={{ spmBPoint: name, pageName: `page_${name}`, params: { ev_ct: 'gallery' } }}
    >
      <TitledPage {...page} />
    </RouteAwareUserTrackWidget>
  );
}
