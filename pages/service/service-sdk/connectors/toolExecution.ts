import { z } from "zod"
import { smartUnion } from "../decoding/smartUnion.ts"

/** Tools by what their server says of them. */
const toolProperties = z.object({
  read_only: z.boolean().nullish(),
  destructive: z.boolean().nullish(),
  idempotent: z.boolean().nullish(),
  open_world: z.boolean().nullish()
})

/** Combines groups of tools. */
const logicalExpression = z.union([
  z.object({
    get and() {
      return operands
    }
  }),
  z.object({
    get or() {
      return operands
    }
  }),
  z.object({
    get not() {
      return operands
    }
  })
])

const operands: z.ZodType<readonly unknown[]> = z.array(
  z.lazy(() => smartUnion([logicalExpression, toolProperties, z.string()]))
)

const toolSelection = smartUnion([logicalExpression, toolProperties, z.array(z.string())])

/** Which of a connector's tools an assistant has, and which of them it may not run unasked. */
export const ToolExecutionConfiguration = z.object({
  requires_confirmation: toolSelection.nullish(),
  skip_confirmation: toolSelection.nullish(),
  include: z.array(z.string()).nullish(),
  exclude: z.array(z.string()).nullish()
})

export type ToolExecutionConfiguration = z.infer<typeof ToolExecutionConfiguration>
