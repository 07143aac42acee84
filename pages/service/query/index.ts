export { coalescedReload, type CoalescedReload } from "./cache/coalescedReload.ts"
export {
  createApiKeyCacheUtils,
  type ApiKeyCacheUtils,
  type ApiKeyProcedures
} from "./cache/createApiKeyCacheUtils.ts"
export {
  createPendingAskCacheUtils,
  type PendingAskProcedures
} from "./cache/createPendingAskCacheUtils.ts"
export { removeQueryOnceUnobserved } from "./cache/removeQueryOnceUnobserved.ts"
export { showChangesAtOnce } from "./cache/showChangesAtOnce.ts"
export { isNetworkError } from "./errors/isNetworkError.ts"
export {
  extractProcedureErrorDetails,
  type ProcedureErrorDetails
} from "./errors/procedureErrorDetails.ts"
export { dropAnswersOnTheirWay, lateAnswersLink } from "./lateAnswers.ts"
export { apiWithoutReact, installLink, procedureUtils, serviceSilence } from "./procedures.ts"
export { queryClient } from "./queryClient.ts"
export { subscribeToErrors } from "./subscribeToErrors.ts"
export {
  installPersistence,
  persistQuery,
  restoreQueries,
  whenRestored,
  type QueryPersistence
} from "./queryPersistence.ts"
export { readRateLimit, type RateLimit } from "./readRateLimit.ts"
export { readRetryDelayMs, shouldRetryRead } from "./retryPolicy.ts"
export { allowAnalytics, eventClient, sendAnalytics, useSendAnalytics } from "./sendAnalytics.ts"
export { useIsOverdue } from "./useIsOverdue.ts"
