import { z } from "zod"

/** One component of an interface that a model wrote. It may hold others. */
export interface LlmUIComponent {
  readonly name: string
  readonly props?: Readonly<Record<string, unknown>> | undefined
}

export const llmUIComponentSchema: z.ZodType<LlmUIComponent> = z.looseObject({
  name: z.string().min(1),
  get props() {
    return z.looseObject({ children: childSchema.or(z.array(childSchema)).optional() }).optional()
  }
})

const childSchema: z.ZodType = z.union([
  z.string(),
  z.number(),
  z.boolean(),
  z.null(),
  z.lazy(() => llmUIComponentSchema)
])
