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
  const answer: unknown = cause instanceof TRPCClientError ? cause.data : null
  if (!Predicate.isObject(answer)) return new ApiRequestError({ cause })
  const { code, httpStatus, ...data } = answer as Record<string, unknown>
  // At 421 it is the address that is wrong, not the session.
  if (code === "UNAUTHORIZED" && httpStatus !== 421) return new ApiSessionExpired()
  return new ApiRequestError({
    cause,
    ...(isErrorCode(code) && { code }),
    ...(Number.isFinite(httpStatus) && { status: httpStatus as number }),
    data
  })
}

/** Whether no answer came, or only a part of it. */
export function isNetworkFailure(error: unknown): boolean {
  // What `fetch` throws, and nothing else on the way.
  return (
    error instanceof ApiRequestError &&
    error.cause instanceof TRPCClientError &&
    error.cause.cause instanceof TypeError
  )
}

const isErrorCode = (code: unknown): code is TRPC_ERROR_CODE_KEY =>
  typeof code === "string" && Object.hasOwn(TRPC_ERROR_CODES_BY_KEY, code)
