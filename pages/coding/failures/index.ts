export { getBadRequestMessage } from "./getBadRequestMessage.ts"
export {
  hasReason,
  readRefusal,
  type SessionLoadFailure,
  getSessionLoadFailure,
  isSessionGone
} from "./getSessionLoadFailure.ts"
export { showFullTextToast } from "./showFullTextToast.tsx"
export { useOskaConfigGuard } from "./useOskaConfigGuard.ts"
export {
  useShowProviderCredentialsError,
  getMissingProviderCredentials
} from "./useShowProviderCredentialsError.ts"
