export { computeBackoffDelay, type BackoffOptions } from "./computeBackoffDelay.ts"
export { getErrorHttpStatus } from "./getErrorHttpStatus.ts"
export { getRetryAfterMs } from "./getRetryAfterMs.ts"
export { isRetryableError, isRetryableHttpStatus } from "./isRetryableError.ts"
