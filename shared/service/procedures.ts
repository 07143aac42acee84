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

/** What a refusal tells besides its code: by its cause. */
export const describeRefusal = (cause: unknown): Readonly<Record<string, unknown>> => ({
  ...(cause instanceof RefusalDetails && cause.data),
  // What is wrong with the input, and where.
  ...(cause instanceof ZodError && {
    inputIssues: cause.issues.map(({ code, path }) => ({ code, path }))
  })
})

/** What contracts and areas are made of. `describe` tells what a refusal says besides its code. */
export const createProcedures = (
  describe: (cause: unknown) => Readonly<Record<string, unknown>> = describeRefusal
) =>
  initTRPC.create({
    transformer,
    // A stream can be silent for hours, and a connection without a word for minutes gets cut.
    sse: { ping: { enabled: true, intervalMs: 15_000 } },
    errorFormatter: ({ shape, error: { cause } }) => ({
      ...shape,
      data: { ...shape.data, ...describe(cause) }
    })
  })

export const { router, procedure } = createProcedures()
