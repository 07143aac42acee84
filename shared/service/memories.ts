import { z } from "zod"
import { dateTime } from "../records/chat/schemas.ts"
import { MINIMUM_MEMORY_LENGTH } from "../records/memories/limits.ts"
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

const newContent = z.string().trim().min(MINIMUM_MEMORY_LENGTH)
const additionSchema = z.object({ memories: z.array(newContent) })
const updateSchema = z.object({ id: z.string(), content: newContent })
const deletionSchema = z.object({ memoryIds: z.array(z.string()) })

export type Memory = z.infer<typeof memorySchema>
export type MemoryFilter = z.infer<typeof filterSchema>
export type MemoryUpdate = z.infer<typeof updateSchema>

type StoredMemory = z.input<typeof memorySchema>

export interface MemoriesHandlers {
  readonly feature: () => { readonly isEnabled: boolean }
  readonly list: (filter: MemoryFilter) => StoredMemory[]
  readonly metrics: () => z.infer<typeof metricsSchema>
  readonly add: (contents: readonly string[]) => StoredMemory[]
  readonly update: (update: MemoryUpdate) => StoredMemory
  readonly delete: (ids: readonly string[]) => void
}

export const memoriesRouter = (handlers: MemoriesHandlers) =>
  router({
    /** Whether there are memories at all. Whether answers draw on them is the user's own choice. */
    feature: procedure.output(z.object({ isEnabled: z.boolean() })).query(() => handlers.feature()),
    list: procedure
      .input(filterSchema)
      .output(z.array(memorySchema))
      .query(({ input }) => handlers.list(input)),
    metrics: procedure.output(metricsSchema).query(() => handlers.metrics()),
    /** Gives the new memories. */
    add: procedure
      .input(additionSchema)
      .output(z.array(memorySchema))
      .mutation(({ input }) => handlers.add(input.memories)),
    update: procedure
      .input(updateSchema)
      .output(memorySchema)
      .mutation(({ input }) => handlers.update(input)),
    delete: procedure
      .input(deletionSchema)
      .mutation(({ input }) => handlers.delete(input.memoryIds))
  })
