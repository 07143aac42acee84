import { initTRPC } from "@trpc/server"
import { ZodError } from "zod"
import { transformer } from "./transformer.ts"

/** The cause of a refusal that tells its caller more than a code. */
export class RefusalDetails extends Error {
  readonly data: Readonly<Record<string, unknown>>

  constructor(data: Readonly<Record<string, unknown>>) {
    super("Refused")
    this.data = data
  }
}

/** What the areas of the service are made of. */
export const { router, procedure } = initTRPC.create({
  transformer,
  errorFormatter: ({ shape, error: { cause } }) => ({
    ...shape,
    data: {
      ...shape.data,
      ...(cause instanceof RefusalDetails && cause.data),
      // What is wrong with the input, and where.
      ...(cause instanceof ZodError && {
        inputIssues: cause.issues.map(({ code, path }) => ({ code, path }))
      })
    }
  })
})
