export { findServiceHost } from "./findServiceHost.ts"
export { getResolvedDesktopConfig, type DesktopConfig } from "./getResolvedDesktopConfig.ts"
export { readClientEnv, type ClientEnv } from "./readClientEnv.ts"
export { resolveServiceURL } from "./resolveServiceURL.ts"
export { handleAuthCallback, hasAuthSession } from "./session.ts"
export {
  ApiRequestError,
  ApiSessionExpired,
  isNetworkFailure,
  sessionExpiredShape,
  toApiError,
  type ApiError
} from "./service-client/ApiError.ts"
export { ServiceClient } from "./service-client/ServiceClient.ts"
