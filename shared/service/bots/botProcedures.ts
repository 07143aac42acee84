import { z, ZodError } from "zod"
import { createProcedures, describeRefusal } from "../procedures.ts"

/** Sentences and all: pages show what is wrong with a text as the service says it. */
export const botProcedures = createProcedures((cause) => ({
  ...describeRefusal(cause),
  ...(cause instanceof ZodError && { zodError: z.flattenError(cause) })
}))
