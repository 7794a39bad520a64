/**
 * What a `UserIcon` needs to show somebody. The server gives an address, the name of a picture of ours,
 * or nothing.
 */
export function findPicture(image?: string) {
  const url = image || undefined;
  return {
    url,
    defaultAssetsAvatar: url ?? 'assets/images/moment_list/default_avatar.png',
    defaultAssetsPackage: url && 'vog_invitation',
  };
}
