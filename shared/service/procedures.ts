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

/** What the areas of the service are made of. */
export const { router, procedure } = initTRPC.create({
  transformer,
  // A stream can be silent for hours, and a connection without a word for minutes gets cut.
  sse: { ping: { enabled: true, intervalMs: 15_000 } },
  errorFormatter: ({ shape, error: { cause } }) => ({
    ...shape,
    data: { ...shape.data, ...describeRefusal(cause) }
  })
})
