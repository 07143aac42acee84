export {
  emptySessionCacheUpdate,
  mergeSessionCacheUpdates,
  type SessionCacheUpdate
} from "./caches/SessionCacheUpdate.ts"
export {
  bumpAndActivateSessionCacheWithRollback,
  bumpSessionCacheAfterAcceptedInteraction
} from "./caches/bumpSession.ts"
export {
  type MessageHistory,
  getPinnedSessionsCache,
  getSessionByIdData,
  getSessionsListCache,
  setPinnedSessionsInfiniteData,
  setSessionByIdData,
  type SessionList,
  getQueryClient,
  setEntry,
  type EntryUpdater,
  type QueryClientOwner,
  setSessionArtifactsData,
  getAllSessionListInfiniteData,
  PINNED_SESSIONS_INPUT,
  setSessionsListCache
} from "./caches/cacheEntries.ts"
export { findSessionInCache, findSessionCopiesInCachedLists } from "./caches/findSession.ts"
export {
  type HistoryCut,
  dropSessionMessagesInHistoryCut,
  retainLiveSessionMessagesInCache,
  selectFlatSessionMessages
} from "./caches/messageHistory.ts"
export { getKnownMovedSessionSources } from "./caches/moveSession.ts"
export {
  applySessionCacheUpdateWithRollback,
  unarchiveSessionInCache,
  updateSessionInCache
} from "./caches/optimisticUpdates.ts"
export { insertPinnedSessionAtTop, readPinnedSessionsGroup } from "./caches/pinnedSessions.ts"
export { invalidateSessionLists, adjustSessionsCountCache } from "./caches/projectCaches.ts"
export { applySubagentChange, rerunArtifactsBatchesContaining } from "./caches/relatedReads.ts"
export { removeDeletedSessionFromCache } from "./caches/removeDeletedSession.ts"
export {
  rollbackSessionCacheUpdate,
  removeSessionFromPinnedListCache
} from "./caches/rollbackSessionCacheUpdate.ts"
export { isSessionReferencedById } from "./caches/sameSession.ts"
export { mapSessionsListPages } from "./caches/sessionInList.ts"
export {
  getSessionsListInput,
  type SessionListFilter,
  type SessionListOptions
} from "./caches/sessionListTargets.ts"
export {
  reconcileSessionInCache,
  replaceSessionInCache,
  changeProjectLists,
  removeSessionFromProjectListCaches,
  updateSessionInCurrentOwnerCaches
} from "./caches/writeSession.ts"
export type {
  AttachmentPreview,
  SessionMessage,
  EnteredContent,
  ConnectorPreview
} from "./model/SessionMessage.ts"
export {
  getOptimisticSessionId,
  isOptimisticSessionId,
  isOptimisticMessage,
  createAssistantMessageIdempotencyKey,
  makeProjectedMessageId
} from "./model/messageIds.ts"
export {
  dropLiveMessagesResolvedByHistory,
  getMessageReconciliationKey,
  mergeAndDedupeMessages,
  haveSameMaterializedMessageCreatedAt,
  isTerminalSessionStatus
} from "./model/messageOrder.ts"
export { getTextFromContentChunks } from "./model/messageText.ts"
export {
  createOptimisticUserMessage,
  toUserContentInput,
  type OptimisticMessageMetadata
} from "./model/optimisticMessage.ts"
export {
  resolveAskUserQuestionOptionAnswer,
  stripRecommendedOptionDescription
} from "./model/recommendedOptions.ts"
export { createOptimisticSession, mergeAndDedupeSessions } from "./model/sessionRecords.ts"
