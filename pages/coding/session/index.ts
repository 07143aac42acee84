export { applySessionStatePatches } from "./applySessionStatePatches.ts"
export { CodeSessionProvider } from "./CodeSessionProvider.tsx"
export { subscribePerFrame } from "./subscribePerFrame.ts"
export { keptMessages } from "./keptMessages.ts"
export { makeCodeSessionActions } from "./makeCodeSessionActions.ts"
export { SentMessages } from "./SentMessages.ts"
export { CodeSessionActions, type MessageToSend } from "./CodeSessionActions.ts"
export type { SessionDebugRecord, SessionDebugLatest, ResetReason } from "./SessionDebugStore.ts"
export type { RenderedSessionState } from "./SessionSubscriptionController.ts"
export { CodeConnectionIndicator } from "./connection/CodeConnectionIndicator.tsx"
export { FollowCodeConnection } from "./connection/FollowCodeConnection.ts"
export { setCodeConnectionStatus, useCodeConnection } from "./connection/codeConnection.ts"
export {
  isPendingEnqueueInHandoff,
  isSameQueueItem,
  type PendingEnqueue
} from "./pendingEnqueues.ts"
export type { PendingSteer } from "./pendingSteer.ts"
export { loadSessionPage } from "./reads/loadSessionPage.ts"
export { SubagentConversationSkeleton } from "./subagents/SubagentConversationSkeleton.tsx"
export { toSessionSubagent } from "./subagents/toSessionSubagent.ts"
export { useSessionSubagents } from "./subagents/useSessionSubagents.ts"
export {
  useSessionThreadHost,
  SessionThreadHostContext,
  type SessionThreadHost,
  type SummaryScope
} from "./transcript/SessionThreadHost.ts"
export type {
  CodeMcpAppPart,
  CodeMessagePart,
  HarnessStepsPart
} from "./transcript/displayParts.ts"
export { foldQuietLoopRuns, type QuietLoopRuns } from "./transcript/loopRuns.ts"
export { listMcpAppParts, type LocalMcpAppSupport } from "./transcript/mcpApps.ts"
export {
  type NewSessionRequest,
  buildNewSessionThreadItems
} from "./transcript/newSessionThread.ts"
export { readDenialReason } from "./transcript/readDenialReason.ts"
export { messageResourceRequests, getRetryMessageContent } from "./transcript/retryContent.ts"
export {
  buildThreadItems,
  type UserMessageItem,
  type ThreadItem,
  type AssistantMessageItem
} from "./transcript/threadItems.ts"
export type { TodoDisplayStatus, TodoList } from "./transcript/todoLists.ts"
export { useRetryTurn } from "./transcript/useRetryTurn.ts"
export {
  getMessageFileKey,
  type MessageFileChunk,
  isMessageFileChunk,
  toMessageFileReference,
  type AttachmentChunk,
  getMessageAttachmentChunks,
  getUserMessageContentParts,
  type UserContentPart
} from "./transcript/userContent.ts"
export {
  addTranscriptFeedback,
  feedbackBeforeItems,
  useTranscriptFeedback,
  type PlacedFeedback
} from "./transcriptFeedback.ts"
export type { TurnCalls, TurnAnswer, TurnInput } from "./turnCalls.ts"
export {
  useCodeSession,
  CodeSessionContext,
  useCodeSessionDebug,
  CodeSessionActionsContext,
  useCodeSessionActions
} from "./useCodeSession.ts"
export { useSessionReadOnly } from "./useSessionReadOnly.ts"
export type { EarlierMessages } from "./useSessionSubscription.ts"
export { useTurnQueue } from "./useTurnQueue.ts"
