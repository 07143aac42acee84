/*
 * Plays the memory service for examples, with answers that follow from one list kept in a closure.
 * What a call adds, changes or deletes therefore shows in the next list and in the count.
 */
import type { Memory, MemoryUpdate } from "#shared/service/memories.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

/**
 * The date has no zone and is read as local time, so it is ten o'clock wherever this runs.
 */
export const aMemory = (fields: Partial<Memory> = {}): Memory => ({
  id: "dairy",
  content: "works in a dairy",
  category: "work",
  createdAt: new Date("2026-10-03T10:00"),
  ...fields
})

interface MemoryService {
  readonly memories: readonly Memory[]
  readonly isOn?: boolean
  readonly storageUsed?: number
  /** Takes no changes. */
  readonly refuses?: boolean
}

/** A service that remembers. Gives the calls, in their order. */
export function answerMemories({
  memories: first,
  isOn = true,
  storageUsed = 0.3,
  refuses = false
}: MemoryService): readonly string[] {
  // Each change puts a new array here instead of altering the old one, so the caller's list stays
  // as it was.
  let memories = first
  const changing =
    <Input, Output>(change: (input: Input) => Output) =>
    (input: Input) => {
      // Thrown before the change runs, so the list stays whole and reading still works.
      if (refuses) throw new Error("Refused")
      return change(input)
    }
  return answerService({
    "user.session": () => aSession(),
    "personalization.chatSettings": () => ({ memories: isOn }),
    "memories.feature": () => ({ isEnabled: true }),
    "memories.list": () => memories,
    "memories.metrics": () => ({ totalCount: memories.length, storageUsed }),
    "memories.add": changing((input: { memories: string[] }) => {
      // The words double as the id, so texts have to differ for an update or a deletion to tell
      // them apart.
      const added = input.memories.map((content) =>
        aMemory({ id: content, content, createdAt: new Date() })
      )
      memories = [...added, ...memories]
      return added
    }),
    "memories.update": changing(({ id, content }: MemoryUpdate) => {
      // Expects an id that is in the list. Everything but the content is kept, and so is the
      // memory's place.
      const updated = { ...memories.find((memory) => memory.id === id)!, content }
      memories = memories.map((memory) => (memory.id === id ? updated : memory))
      return updated
    }),
    "memories.delete": changing(({ memoryIds }: { memoryIds: string[] }) => {
      memories = memories.filter(({ id }) => !memoryIds.includes(id))
    })
  })
}
