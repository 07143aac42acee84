export { ExternalAppLaunchDialog } from "./app-launch/lateLaunchDialog.ts"
export { LinkNotOpenedNotices } from "./app-launch/lateLinkNotices.ts"
export {
  AuthenticatedImage,
  isZidoVaBrowserUrl,
  useAuthenticatedImageProps
} from "./files/AuthenticatedImage.tsx"
export { convertImageToPng } from "./files/convertImageToPng.ts"
export { downloadImage } from "./files/downloadImage.ts"
export { fetchFileBlob, type HostFileReader } from "./files/fetchFileBlob.ts"
export { FileFetchError } from "./files/FileFetchError.ts"
export { dataUrlOf, readImageDataUrl } from "./files/readImageDataUrl.ts"
export { useHomeFolderUrl, useSignedLocalFileUrl } from "./local-files/localFileQueries.ts"
export { ModuleLink } from "./module-links/ModuleLink.tsx"
export { moduleLinkTarget } from "./module-links/moduleLinkTarget.ts"
export { UriCommandMenu } from "./module-links/UriCommandMenu.tsx"
export { BotLinkOpener } from "./opening/BotLinkOpener.tsx"
export { createBotUriCommands, type UriCommandDone } from "./opening/createBotUriCommands.ts"
export {
  useDesktopFileLinkOpener,
  useDesktopLinkOpener,
  useDesktopWebLinkInAppOpener,
  useDesktopWebLinkOpener
} from "./opening/desktopOpeners.ts"
export { showFeedback, type LocalFileLinkOutcome } from "./opening/showFeedback.ts"
export {
  LinkOpenerProvider,
  useModuleLinkCommands,
  type LinkClickSource,
  type UriCommand,
  type UriCommands
} from "./opening/UriCommands.ts"
export { useBotLinkOpener } from "./opening/useBotLinkOpener.ts"
export { useOpenUriWith } from "./opening/useOpenUriWith.ts"
export { RichLinkText } from "./rich-links/RichLinkText.tsx"
export { resolveOpenTarget } from "./scoped-links/resolveOpenTarget.ts"
export {
  ScopedWebLinkOpenerContext,
  type ScopedWebLinkOpener
} from "./scoped-links/ScopedWebLinkOpener.ts"
export { useScopedWebAddressOpener } from "./scoped-links/useScopedWebAddressOpener.ts"
export { useScopedWebLinkClick } from "./scoped-links/useScopedWebLinkClick.ts"
export {
  getExternalLinkTrustKey,
  shouldOpenLinkWithoutConfirmation
} from "./trust/externalLinkTrust.ts"
export { syncTrustedBrowserOrigins } from "./trust/syncTrustedBrowserOrigins.ts"
export {
  persistTrustedBrowserOriginsInLocalStorage,
  readTrustedExternalLinkDomains,
  readTrustedExternalLinkOrigins
} from "./trust/trustedOrigins.ts"
export { useApprovedGitProviderHosts } from "./git-providers/useApprovedGitProviderHosts.ts"
export { getSessionFileUrlResolver } from "./session-files/getSessionFileUrlResolver.ts"
export { imageFileName } from "./session-files/imageFileName.ts"
export { SESSION_LINKS_TRANSFORM } from "./session-links/sessionLinksTransform.ts"
export { SessionLinkTitle, SessionLinkTitles } from "./session-links/SessionLinkTitle.tsx"
export { useSessionPath } from "./session-links/useSessionPath.ts"
