/*
 * Translates errors of the runtime into tRPC errors and keeps the original as the cause, from
 * which details can be read later. An error of another class gives undefined, so the caller can
 * tell that it was not the runtime's.
 */
import { TRPCError } from "@trpc/server"
import {
  AppServerCodeInputError,
  AppServerConnectionError,
  AppServerResponseError
} from "../../agent-runtime/index.ts"

type ProcedureCode = TRPCError["code"]

const procedureCodes: Readonly<Record<string, ProcedureCode>> = {
  invalid_request: "BAD_REQUEST",
  invalid_params: "BAD_REQUEST",
  not_found: "NOT_FOUND",
  conflict: "CONFLICT",
  stale_turn: "CONFLICT",
  not_steerable: "CONFLICT",
  callback_closed: "CONFLICT",
  unauthorized: "UNAUTHORIZED",
  forbidden: "FORBIDDEN",
  method_not_found: "METHOD_NOT_SUPPORTED",
  compaction_failed: "INTERNAL_SERVER_ERROR",
  internal_error: "INTERNAL_SERVER_ERROR",
  not_initialized: "PRECONDITION_FAILED"
}

/**
 * Asking for an own key matters because codes come from outside this table: "constructor" would
 * otherwise find an inherited function instead of the fallback.
 */
export const procedureErrorCode = (code: string): ProcedureCode =>
  (Object.hasOwn(procedureCodes, code) && procedureCodes[code]) || "INTERNAL_SERVER_ERROR"

/** A failure of the runtime in the words that pages know. None for any other failure. */
export function appServerErrorToProcedureError(error: unknown): TRPCError | undefined {
  if (error instanceof AppServerConnectionError) {
    // No message is given, so tRPC takes over that of the cause.
    return new TRPCError({ code: "SERVICE_UNAVAILABLE", cause: error })
  }
  if (error instanceof AppServerResponseError) {
    const { message } = error
    return new TRPCError({ code: procedureErrorCode(error.code), message, cause: error })
  }
  return error instanceof AppServerCodeInputError
    ? new TRPCError({ code: "BAD_REQUEST", message: error.message, cause: error })
    : undefined
}
