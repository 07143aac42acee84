/*
 * Sets up the tRPC router and the base procedure, which share one context, transformer and error
 * format.
 */
import { initTRPC } from "@trpc/server"
import { transformer } from "#shared/service/transformer.ts"
import { describeFailure } from "../errors/describeFailure.ts"
import { toProcedureError } from "../errors/toProcedureError.ts"
import type { CodeRequestContext } from "./CodeRequestContext.ts"

const { router, procedure } = initTRPC.context<CodeRequestContext>().create({
  transformer,
  isDev: false,
  errorFormatter({ shape, error: { cause } }) {
    const { message = shape.message, data } = describeFailure(cause)
    // The shape's own data is spread last, so a described failure can add fields but not replace
    // those that tRPC has set.
    return { ...shape, message, data: { ...data, ...shape.data } }
  }
})

/** Knows the input as the page has sent it, and says failures in words that pages know. */
const codeProcedure = procedure.use(async ({ ctx, getRawInput, next }) => {
  const result = await next({ ctx: { ...ctx, rawInput: await getRawInput() } })
  // next hands a failure back instead of throwing it. One without a translation is thrown as it
  // was.
  if (!result.ok) throw toProcedureError(result.error.cause) ?? result.error
  return result
})

export { codeProcedure, router as codeRouter }
