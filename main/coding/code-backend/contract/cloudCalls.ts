import { TRPCClientError } from "@trpc/client"
import { TRPCError } from "@trpc/server"
import type { TRPC_ERROR_CODE_KEY } from "@trpc/server/rpc"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import { isErrorCode } from "../../../service/account/index.ts"

/** Milliseconds that a failed call took, as far as somebody has measured it. */
const durations = new WeakMap<object, number>()

export const noteCallDuration = (clientError: object, durationMs: number): void =>
  void durations.set(clientError, durationMs)

/** What the log says of a failed call of the cloud. */
export function cloudProcedureErrorLog(
  clientError: unknown,
  options: {
    readonly fallbackCode: string
    readonly path?: string | undefined
    readonly type: "query" | "mutation" | "subscription"
  }
) {
  const data = dataOf(clientError)
  const cloudPath = typeof data["path"] === "string" ? data["path"] : undefined
  const path = options.path ?? cloudPath
  const durationMs = isObject(clientError) ? durations.get(clientError) : undefined
  return {
    path,
    ...(cloudPath !== undefined && cloudPath !== path && { cloudPath }),
    type: options.type,
    procedureCode: typeof data["code"] === "string" ? data["code"] : options.fallbackCode,
    httpStatus: Number.isFinite(data["httpStatus"])
      ? (data["httpStatus"] as number)
      : (statusOf(clientError) ?? undefined),
    ...(durationMs !== undefined && { durationMs })
  }
}

/** The cloud's refusal as the page would have heard it from the cloud itself. */
export function cloudErrorToProcedureError(clientError: unknown): TRPCError {
  if (clientError instanceof TRPCError) return clientError
  const { code, httpStatus: _status, path: _path, stack: _stack, ...details } = dataOf(clientError)
  const message = messageOf(clientError)
  if (isErrorCode(code)) {
    return new TRPCError({ code, message, cause: new RefusalDetails(details) })
  }
  return new TRPCError({ code: codeOfStatus(statusOf(clientError)), message, cause: clientError })
}

/** What stands before the cloud says no more than a status, and a broken connection not even that. */
function codeOfStatus(status: number | null): TRPC_ERROR_CODE_KEY {
  if (status === 401) return "UNAUTHORIZED"
  if (status === 403) return "FORBIDDEN"
  if (status === 404) return "NOT_FOUND"
  if (status === 413) return "PAYLOAD_TOO_LARGE"
  if (status === 429) return "TOO_MANY_REQUESTS"
  return status !== null && status >= 400 && status < 500 ? "BAD_REQUEST" : "SERVICE_UNAVAILABLE"
}

/** A stream that is refused tells its status in the event that ended it. */
function statusOf(clientError: unknown): number | null {
  const cause = clientError instanceof TRPCClientError ? clientError.cause : null
  const code = isObject(cause) && "code" in cause ? cause.code : null
  return getErrorHttpStatus(clientError) ?? (typeof code === "number" ? code : null)
}

function dataOf(clientError: unknown): Readonly<Record<string, unknown>> {
  const shape: unknown = clientError instanceof TRPCClientError ? clientError.shape : null
  return isRecord(shape) && isRecord(shape["data"]) ? shape["data"] : {}
}

const isObject = (value: unknown): value is object => typeof value === "object" && value !== null
