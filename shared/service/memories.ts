import { z } from "zod"
import { dateTime } from "../chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

/** A short text that the assistant keeps about its user. */
const memorySchema = z.object({
  id: z.string(),
  content: z.string(),
  category: z.string(),
  createdAt: dateTime
})

/** Null for all memories. */
const filterSchema = z.object({ category: z.string() }).nullable()

const metricsSchema = z.object({
  totalCount: z.int(),
  /** Of the room that there is for them, from 0 to 1. */
  storageUsed: z.number()
})

export type Memory = z.infer<typeof memorySchema>
export type MemoryFilter = z.infer<typeof filterSchema>

export interface MemoriesHandlers {
  readonly feature: () => { readonly isEnabled: boolean }
  readonly list: (filter: MemoryFilter) => z.input<typeof memorySchema>[]
  readonly metrics: () => z.infer<typeof metricsSchema>
}

export const memoriesRouter = (handlers: MemoriesHandlers) =>
  router({
    /** Whether the assistant remembers at all. */
    feature: procedure.output(z.object({ isEnabled: z.boolean() })).query(() => handlers.feature()),
    list: procedure
      .input(filterSchema)
      .output(z.array(memorySchema))
      .query(({ input }) => handlers.list(input)),
    metrics: procedure.output(metricsSchema).query(() => handlers.metrics())
  })
