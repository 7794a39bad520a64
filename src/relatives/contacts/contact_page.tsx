import { useEffect, useState } from 'react';
import { RoleType } from '../../family/role_type';
import type { PageParams } from '../../shell/router/app_pages';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { TitledPage } from '../../ui/widgets/titled_page';
import { convertFamilyItem } from '../read_params';
import { VogInviteRelativesStat } from '../relatives_stat';
import { ContactInviterProvider } from './contact_inviter_provider';
import { ContactList } from './contact_list';

/** Invites relatives from the phone's address book: one for a certain role, or several at once. */
export function ContactPage(params: PageParams<'/flarn/contactPage'>) {
  const [{ provider, delegate }] = useState(() => openAddressBook(params));
  useEffect(() => void provider.initContactList(), [provider]);
  return (
    <RouteAwareUserTrackWidget delegate={delegate}>
      <TitledPage title="通讯录邀请">
        <ContactList provider={provider} />
      </TitledPage>
    </RouteAwareUserTrackWidget>
  );
}

function openAddressBook({
  multiSelectMode,
  roleGroup = '',
  roleType = '',
  nickname = '',
  inviteId = '',
  familyItem: family,
}: PageParams<'/flarn/contactPage'>) {
  const familyItem = convertFamilyItem(family);
  VogInviteRelativesStat.updateContactPagePublicParams(familyItem);
  const hasRole = multiSelectMode !== 'true';
  const role = hasRole ? new RoleType(roleGroup, roleType, nickname) : undefined;
  const params = {
    from: hasRole ? 'relatives' : 'top',
    ...VogInviteRelativesStat.contactPagePublicParams,
  };
  return {
    provider: new ContactInviterProvider({ familyItem, roleType: role, inviteId }),
    delegate: { spmBPoint: 'contact', pageName: 'page_contact', params },
  };
}
