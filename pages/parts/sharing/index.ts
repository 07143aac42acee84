/*
 * Gathers what other pages need for sharing and wraps three components, so that each one's module
 * is reached through a dynamic import. The props come in as types alone and bring no component
 * code along. The helpers and small components re-exported here are ordinary static exports.
 */
import { createLateComponent } from "../../base/design-system/index.ts"
import type { ChatShareDialogProps } from "./chat/ChatShareDialog.tsx"
import type { ShareDiscoveryButtonProps } from "./discovery/ShareDiscoveryButton.tsx"
import type { ShareDiscoveryDialogProps } from "./discovery/ShareDiscoveryDialog.tsx"

export type {
  PrincipalShare,
  ShareData,
  ShareRelation,
  ShareSubject
} from "./discovery/ShareData.ts"
export { copyShareLink } from "./copyShareLink.ts"
export { ShareLinkCard } from "./ShareLinkCard.tsx"
export { ShareNote } from "./ShareNote.tsx"
export { useAppliedSearch } from "./discovery/useAppliedSearch.ts"
export { SHARE_TO_PRIMITIVE } from "./stored-shares/partitionShares.ts"
export { useStoredShareData } from "./stored-shares/useStoredShareData.ts"

// Few pages are left in a hurry to share something: none brings this with it.

export const ChatShareDialog = createLateComponent<ChatShareDialogProps>(
  async () => (await import("./chat/ChatShareDialog.tsx")).ChatShareDialog
)

/**
 * The import yields the whole module, so the loader picks the one component out of it by name.
 */
export const ShareDiscoveryDialog = createLateComponent<ShareDiscoveryDialogProps>(
  async () => (await import("./discovery/ShareDiscoveryDialog.tsx")).ShareDiscoveryDialog
)

/** Shows its button at once. */
export const ShareDiscoveryButton = createLateComponent<ShareDiscoveryButtonProps>(
  async () => (await import("./discovery/ShareDiscoveryButton.tsx")).ShareDiscoveryButton,
  ({ trigger }) => trigger
)
