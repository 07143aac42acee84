export { accountKey } from "./current-account/accountKey.ts"
export {
  createAccountReads,
  type AccountReads,
  type ResolvedAccount
} from "./current-account/createAccountReads.ts"
export { CurrentAccount } from "./current-account/CurrentAccount.ts"
export { settleFeatureFlagOverrides } from "./feature-flags/featureFlagOverrides.ts"
export { OrganizationFlags } from "./feature-flags/OrganizationFlags.ts"
export { findServiceHost } from "./findServiceHost.ts"
export { getHomeDesktopConfig, getResolvedDesktopConfig } from "./getResolvedDesktopConfig.ts"
export { finishOnboarding, isOnboarded } from "./onboarding/onboarding.ts"
export { readClientEnv, type ClientEnv } from "./readClientEnv.ts"
export { resolveProceduresURL, resolveServiceURL } from "./resolveServiceURL.ts"
export {
  ApiRequestError,
  ApiSessionExpired,
  isErrorCode,
  sessionExpiredShape,
  toApiError,
  type ApiError
} from "./service-client/ApiError.ts"
export { fetchForUser } from "./service-client/fetchForUser.ts"
export { isNetworkFailure, isTimeout } from "./service-client/requestFailures.ts"
export {
  HEADERS_DEADLINE_MS,
  serviceLinks,
  type TrpcClientOptions
} from "./service-client/makeTrpcClient.ts"
export { ServiceClient } from "./service-client/ServiceClient.ts"
export { toEffectClient } from "./service-client/toEffectClient.ts"
export { withHeadersDeadline, type Fetch } from "./service-client/withHeadersDeadline.ts"
export {
  materializeDevInstanceProfile,
  resolveDevInstanceProfile
} from "./server/devInstanceProfile.ts"
export type { HomeServer } from "./server/homeServer.ts"
export { APP_PAGES_SOURCE, QUORVEL_APPS_DOMAIN } from "./server/hostedService.ts"
export { isQuorvelSaasServer } from "./server/isQuorvelSaasServer.ts"
export { serverRpcs } from "./server/rpc.ts"
export { runtimeConfig } from "./server/RuntimeConfig.ts"
export { ServerChoice } from "./server/ServerChoice.ts"
export { settleHomeServer } from "./server/settleHomeServer.ts"
export { AuthService } from "./sign-in/AuthService.ts"
export { authRpcs } from "./sign-in/rpc.ts"
export {
  handleAuthCallback,
  hasAuthSession,
  resolveWendleBearer,
  type WendleBearer
} from "./sign-in/runningAuth.ts"
export { addCspSources } from "./web-session/addCspSources.ts"
export { installAuthenticatedTransport } from "./web-session/authenticatedTransport.ts"
export {
  type BuildWendleWsHandshakeOptions,
  createWsHandshakes,
  type WsHandshakeOptions
} from "./web-session/createWsHandshakes.ts"
export { setAppIdentityCookies } from "./web-session/setAppIdentityCookies.ts"
export { setLanguageCookie } from "./web-session/setLanguageCookie.ts"
