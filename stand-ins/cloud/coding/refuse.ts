/*
 * Builds tRPC errors for requests that are turned down. A refusal carries its reason in the
 * error's cause, spread after the details so that a `reason` among those can't replace it; a
 * conflict has a code and a message alone.
 */
import { TRPCError, type TRPC_ERROR_CODE_KEY } from "@trpc/server"
import type { CodeRefusalReason } from "#shared/service/code/routes/codeRefusals.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"

/** A refusal that pages can tell from others with its code. */
export const refusal = (
  code: TRPC_ERROR_CODE_KEY,
  reason: CodeRefusalReason,
  message: string,
  details: Readonly<Record<string, unknown>> = {}
): TRPCError => new TRPCError({ code, message, cause: new RefusalDetails({ ...details, reason }) })

export const conflict = (message: string): TRPCError => new TRPCError({ code: "CONFLICT", message })
