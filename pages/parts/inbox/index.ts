export { focusAfterCardAction } from "./focus/focusAfterCardAction.ts"
export { EmptyFace, InboxEnvelopeIcon, LocalAskFace, NotificationMessage } from "./list/pieces.tsx"
export { LatePendingAsksSync } from "./local-asks/latePendingAsksSync.ts"
export { extractPersistentBrowserOrigins } from "./local-asks/extractPersistentBrowserOrigins.ts"
export {
  localAskKey,
  readPermission,
  settledQaItemsOf,
  type LocalAsk
} from "./local-asks/localAsk.ts"
export { usePermissionTexts } from "./local-asks/localAskWords.tsx"
export { useWaitingLocalAsks } from "./local-asks/pendingAsks.ts"
export { getLocalRequestDoneProperties } from "./local-asks/localRequestProperties.ts"
export { outcomeOfFailure } from "./local-asks/RefusedAnswer.ts"
export { useTrackLocalAsksViewed } from "./local-asks/trackLocalAsks.ts"
export { useTrackPageOpened } from "./page/useTrackPageOpened.ts"
export {
  useLocalAsks,
  type LocalAskCardProps,
  type LocalAskViews,
  type SettledAskRecordProps
} from "./local-asks/useLocalAsks.ts"
export { settledWhen } from "./model/days.ts"
export {
  wordsOf,
  type FaceLook,
  type InboxShellEntry,
  type InboxSource,
  type RowLine
} from "./model/InboxEntry.ts"
export { placingOf } from "./model/placingOf.ts"
export { useInboxCopy } from "./page/inboxCopy.ts"
export { PaneLoading } from "./page/EmptyPane.tsx"
export { InboxShell, useFormatAgo } from "./page/InboxShell.tsx"
export { InboxQuickOverlayBody } from "./page/InboxQuickOverlayBody.tsx"
export { inboxEntryHref, inboxEntryOfSearch } from "./page/inboxEntryHref.ts"
