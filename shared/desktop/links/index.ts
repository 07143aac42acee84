export {
  attachmentLocationOf,
  type AttachmentLocation
} from "./attachments/attachmentLocationOf.ts"
export { browserPanelFavicon } from "./browserPanelFavicon.ts"
export { canonicalBrowserDomainOrigin } from "./canonicalBrowserDomainOrigin.ts"
export { editorFileUrl, editorIds, EDITORS, type EditorId } from "./files/editors.ts"
export { fileLinkName, localFileLinkHref } from "./files/fileLinkName.ts"
export { fileResourceHref, isWindowsDiskPath } from "./files/fileResourceHref.ts"
export { homeFileUrl, isHomeLink } from "./files/homeFileUrl.ts"
export { trailingLineFragment } from "./files/lineNotation.ts"
export { decodeEscapes, localFilePath } from "./files/localFilePath.ts"
export { nameOfPath } from "./files/nameOfPath.ts"
export { pathLocations } from "./files/pathLocations.ts"
export type { FileLines } from "./files/toLines.ts"
export { withFragmentInFileName } from "./files/withFragmentInFileName.ts"
export { getOpenLinksTargetReader } from "./open-links/openLinksTarget.ts"
export { isBlockedBrowserNetworkUrl } from "./isBlockedBrowserNetworkUrl.ts"
export { isLocalAddress } from "./isLocalAddress.ts"
export { isPrivateOrLoopbackIpv4 } from "./isPrivateOrLoopbackIpv4.ts"
export { parseExternalAppUrl } from "./parseExternalAppUrl.ts"
export { programmaticBrowserUrl } from "./programmaticBrowserUrl.ts"
export { matchWebAppLink, type LinkTarget } from "./web-apps/matchWebAppLink.ts"
export { slackTeamsStore } from "./web-apps/slackTeamsStore.ts"
export { webLinkApps } from "./web-apps/webLinkApps.ts"
export { webLinkAppsStore } from "./web-apps/webLinkAppsStore.ts"
export { isWebUrl, parseWebUrl } from "./webUrl.ts"
export {
  getWhitelistedUrlType,
  hasBlockedProtocol,
  isRelativePath,
  isWhitelistedUrl
} from "./whitelistedUrl.ts"
