import { TRPCError } from "@trpc/server"
import type { CodeRefusalReason } from "#shared/service/code/routes/codeRefusals.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"

export const refusal = (
  code: TRPCError["code"],
  message: string,
  reason?: CodeRefusalReason,
  details?: Readonly<Record<string, unknown>>
): TRPCError =>
  new TRPCError({
    code,
    message,
    ...(reason && { cause: new RefusalDetails({ reason, ...details }) })
  })

/** For what a session of the cloud can't do. */
export const notServedByThisHost = (message: string): TRPCError =>
  refusal("METHOD_NOT_SUPPORTED", message, "not_served_here")

/** It may come back: whoever follows something here tries again. */
export const localCodeUnavailable = (): TRPCError =>
  refusal("SERVICE_UNAVAILABLE", "The agent on this machine does not run")
