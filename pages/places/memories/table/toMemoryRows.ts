import type { Memory } from "#shared/service/memories.ts"

export interface MemoryRow {
  readonly memory: Memory
  /** Only this one of its day shows the date. */
  readonly isFirstOfDay: boolean
}

/** The newest first, by days of this place. */
export function toMemoryRows(memories: readonly Memory[]): readonly MemoryRow[] {
  let lastDay: string | undefined
  return memories
    .toSorted((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
    .map((memory) => {
      const day = memory.createdAt.toDateString()
      const isFirstOfDay = day !== lastDay
      lastDay = day
      return { memory, isFirstOfDay }
    })
}
