/*
 * Makes the errors with which routes turn a call down, each with its own tRPC code so that callers
 * can tell them apart. They are returned, not thrown: the caller has to write `throw`.
 */
import { TRPCError } from "@trpc/server"
import type { BotRefusalReason } from "#shared/service/bots/botRefusals.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"

export const refuseFor = (reason: BotRefusalReason, message: string): TRPCError =>
  new TRPCError({ code: "CONFLICT", message, cause: new RefusalDetails({ reason }) })

export const notThere = (message = "It is not there."): TRPCError =>
  new TRPCError({ code: "NOT_FOUND", message })

/** Somebody else was first. */
export const alreadySettled = (): TRPCError =>
  new TRPCError({ code: "PRECONDITION_FAILED", message: "It was settled before." })
