/*
 * Holds the timeline back until the family is in the store and the user's uid is known. An account
 * without a uid gives '' and still shows the page, while a failed lookup leaves it blank. The key
 * mounts a new flow per family.
 */
import { useEffect, useState } from 'react';
import { FamilyModel } from '../../family/family_model';
import { MomentFlow } from './moment_flow';
import { useFamily } from './use_family';

interface MomentPageProps {
  familyId: string;
  /** The page's own. */
  scroller: HTMLElement | null;
}

/** The moments of one family, newest first. */
export function MomentPage({ familyId, scroller }: MomentPageProps) {
  const [uid, setUid] = useState<string>();
  useEffect(() => {
    FamilyModel.quickGetCurrAccountInfo().then(({ uid = '' }) => setUid(uid), console.info);
  }, []);

  if (!useFamily(familyId) || uid === undefined) return null;
  return <MomentFlow key={familyId} familyId={familyId} uid={uid} scroller={scroller} />;
}
