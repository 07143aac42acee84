export { NewSessionComposer } from "./NewSessionComposer.tsx"
export { ReopenWorkDialog } from "./ReopenWorkDialog.tsx"
export {
  SessionComposer,
  type SessionComposerHandle,
  type ComposerDraft,
  type ComposerRewind
} from "./SessionComposer.tsx"
export {
  usePendingConversationSummary,
  useSummarizeConversation
} from "./compaction/useCompactSession.ts"
export { getCodeComposerSettings } from "./composerSettings.ts"
export { getSessionDraftName } from "./draftNames.ts"
export { goalObjectiveFromMessage } from "./goalObjectiveFromMessage.ts"
export { ApprovalPolicyControl } from "./model-controls/ApprovalPolicyControl.tsx"
export { ComposerModelControls } from "./model-controls/ComposerModelControls.tsx"
export { UNKNOWN_HOST_KIND } from "./model-controls/sessionConfigReads.ts"
export { useSessionModelLabels } from "./model-controls/useSessionModelLabels.ts"
export { findPageOfStart } from "./new-session/KeptStart.ts"
export { NewSessionExchangeProvider } from "./new-session/NewSessionExchangeProvider.tsx"
export { createSession } from "./new-session/createSession.ts"
export { useNewSessionModel } from "./new-session/useNewSessionModel.ts"
export { useNewSessionRequest } from "./new-session/useNewSessionRequest.ts"
export { emptyContent } from "./set-aside/useEditedWords.ts"
export { useReadMessage } from "./useReadMessage.ts"
