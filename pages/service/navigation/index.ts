export {
  AppNavigationProvider,
  useOptionalAppNavigation,
  type AppButtonLinkProps,
  type AppLinkProps,
  type AppNavigationActions
} from "./AppNavigationProvider.tsx"
export {
  BOT_ASK_PARAM,
  BOT_DOCUMENT_PARAM,
  BOT_HIRE_PARAM,
  BOT_THREAD_PARAM,
  botPageHref
} from "./bot-routes/botPageHref.ts"
export { codeRoutes, type CodeSessionParams } from "./code-routes/codeRoutes.ts"
export { NEW_CODE_PROJECT_PARAM, newCodeProjectHref } from "./code-routes/newCodeProjectHref.ts"
export { NEW_SESSION_DRAFT_PARAM, newSessionDraftHref } from "./code-routes/newSessionDraftHref.ts"
export {
  NEW_SESSION_SELECT_PROJECT_PARAM,
  newSessionSelectProjectHref
} from "./code-routes/newSessionSelectProjectHref.ts"
export {
  CODE_MODEL_QUERY_PARAM,
  preserveCodeComposerQueryParams
} from "./code-routes/preserveCodeComposerQueryParams.ts"
export {
  getAgentScope,
  getSessionIdFromPathname,
  isAgentSessionRoute
} from "./code-routes/sessionPaths.ts"
export { findHistoryStep, passByInHistory } from "./historySteps.ts"
export { AppButtonLink } from "./links/AppButtonLink.tsx"
export { AppLink } from "./links/AppLink.tsx"
export { AppRedirect } from "./links/AppRedirect.tsx"
export { createAppLinks } from "./links/createAppLinks.tsx"
export { openExternalUrl } from "./links/openExternalUrl.ts"
export {
  createAppNavigationLocationStore,
  type AppNavigationLocation,
  type AppNavigationLocationStore
} from "./locationStore.ts"
export {
  getProductChatRoute,
  getProductChatRouteWithSearchParams,
  getProductProjectRoute
} from "./productRoutes.ts"
export { getAuthReturnTo } from "./sign-in-return/getAuthReturnTo.ts"
export {
  PENDING_AUTH_PROMPT_SEARCH_PARAM,
  storePendingAuthPromptForReturnTo
} from "./sign-in-return/storePendingAuthPrompt.ts"
export { useAskedParam, type AskedParam } from "./useAskedParam.ts"
export { useRequiredRouteStringParam } from "./useRequiredRouteStringParam.ts"
export {
  useAppNavigation,
  useAppNavigationActions,
  useAppNavigationLocationGetter,
  useAppNavigationSelector
} from "./useAppNavigation.ts"
