import { TRPCClientError } from "@trpc/client"
import { TRPC_ERROR_CODES_BY_KEY, type TRPC_ERROR_CODE_KEY } from "@trpc/server/rpc"
import { Data, Predicate } from "effect"

/** The service no longer knows who asks. */
export class ApiSessionExpired extends Data.TaggedError("ApiSessionExpired") {}

/** Any other failed call. What is known of it depends on how far the call came. */
export class ApiRequestError extends Data.TaggedError("ApiRequestError")<{
  readonly cause: unknown
  readonly code?: TRPC_ERROR_CODE_KEY
  /** Of HTTP. */
  readonly status?: number
  /** What else the service said. */
  readonly data?: Readonly<Record<string, unknown>>
}> {}

export type ApiError = ApiSessionExpired | ApiRequestError

/** How the service describes an expired session, for those who were told of it by its tag. */
export const sessionExpiredShape = {
  message: "UNAUTHORIZED",
  code: TRPC_ERROR_CODES_BY_KEY.UNAUTHORIZED,
  data: { code: "UNAUTHORIZED", httpStatus: 401 }
}

export function toApiError(cause: unknown): ApiError {
  const { code, httpStatus } = errorData(cause)
  // At 421 it is the address that is wrong, not the session.
  if (code === "UNAUTHORIZED" && httpStatus !== 421) return new ApiSessionExpired()
  const { code: _code, httpStatus: _status, ...data } = answerOf(cause) ?? {}
  return new ApiRequestError({
    cause,
    ...(code && { code }),
    ...(httpStatus !== undefined && { status: httpStatus }),
    ...(answerOf(cause) && { data })
  })
}

/** What the service said of a call that it refused, as far as it can be relied on. */
export function errorData(error: unknown): {
  readonly code?: TRPC_ERROR_CODE_KEY
  /** Where the service wants the requests of this account. */
  readonly expectedDomain?: string
  readonly httpStatus?: number
} {
  const { code, expectedDomain, httpStatus } = answerOf(error) ?? {}
  return {
    ...(isErrorCode(code) && { code }),
    ...(typeof expectedDomain === "string" && { expectedDomain }),
    ...(Number.isFinite(httpStatus) && { httpStatus: httpStatus as number })
  }
}

function answerOf(error: unknown): Readonly<Record<string, unknown>> | null {
  const data: unknown = error instanceof TRPCClientError ? error.data : null
  return Predicate.isObject(data) ? data : null
}

export const isErrorCode = (code: unknown): code is TRPC_ERROR_CODE_KEY =>
  typeof code === "string" && Object.hasOwn(TRPC_ERROR_CODES_BY_KEY, code)
