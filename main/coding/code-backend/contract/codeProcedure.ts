import { initTRPC, TRPCError } from "@trpc/server"
import { transformer } from "#shared/service/transformer.ts"
import { captureEvent } from "../../../base/telemetry/index.ts"
import { describeFailure } from "../errors/describeFailure.ts"
import { unknownCallbackTags } from "../errors/failureDetails.ts"
import { toProcedureError } from "../errors/toProcedureError.ts"
import type { CodeRequestContext } from "./CodeRequestContext.ts"

const { router, procedure } = initTRPC.context<CodeRequestContext>().create({
  transformer,
  isDev: false,
  errorFormatter({ shape, error: { cause } }) {
    const { message = shape.message, data } = describeFailure(cause)
    return { ...shape, message, data: { ...data, ...shape.data } }
  }
})

/** Knows the input as the page has sent it, and says failures in words that pages know. */
const codeProcedure = procedure.use(async ({ ctx, getRawInput, next }) => {
  const result = await next({ ctx: { ...ctx, rawInput: await getRawInput() } })
  // The page has gone, or the account that it was for. Another one must not see this.
  if (ctx.signal.aborted) throw new TRPCError({ code: "SERVICE_UNAVAILABLE" })
  if (result.ok) return result
  const { cause } = result.error
  const tags = unknownCallbackTags(cause)
  if (tags) captureEvent("Nobody waits for an answer", { level: "warning", tags })
  throw toProcedureError(cause) ?? result.error
})

export { codeProcedure, router as codeRouter }
