export { getPendingAskUserConfirmation } from "./askUserConfirmation.ts"
export { normalizeAskUserQuestions, type AskUserQuestion } from "./normalizeAskUserQuestions.ts"
export {
  cancelPendingTaskCallbackChunks,
  getPendingTaskCallbackChunks,
  messageAwaitsTaskCallbackResults,
  messageHasPendingTaskCallbacks,
  type TaskCallbackChunk
} from "./pendingTaskCallbacks.ts"
export {
  applyOptimisticTaskCallbackResponses,
  getPendingCodeSessionTaskCallback,
  type OptimisticTaskCallbackResponse
} from "./sessionTaskCallbacks.ts"
