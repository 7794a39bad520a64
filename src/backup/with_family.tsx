import type { ComponentType } from 'react';
import type { FamilyItem } from '../family/family_item';
import { PathItem } from '../shell/router/path_item';

interface FamilyPageProps {
  familyItem: FamilyItem;
  entry?: string;
  scanCount?: string;
}

type FamilyParams = Partial<Record<'familyItem' | 'family_item' | 'entry' | 'scanCount', string>>;

/** Gives a page the family that its path holds under one of two names. */
export async function withFamily(Page: ComponentType<FamilyPageProps>) {
  const { FamilyItem } = await import('../family/family_item');
  return ({ familyItem, family_item = familyItem, ...params }: FamilyParams) => (
    <PathItem json={family_item} read={(json) => FamilyItem.fromJson(json)}>
      {(family) => <Page {...params} familyItem={family} />}
    </PathItem>
  );
}
