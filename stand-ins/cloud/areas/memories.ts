import type { MemoriesHandlers } from "#shared/service/memories.ts"
import type { Account } from "../people/Account.ts"

const firstMemories = [
  {
    id: "1",
    content: "Prefers short answers",
    category: "style",
    createdAt: "2026-11-20T10:00:00.000Z"
  },
  { id: "2", content: "Works in a dairy", category: "work", createdAt: "2026-10-03T10:00:00.000Z" }
]

/** So many are remembered at most. */
const room = 200

export const memories = ({ own }: Account): MemoriesHandlers => {
  const all = () => own.read("memories", firstMemories)
  return {
    feature: () => ({ isEnabled: true }),
    list: (filter) => all().filter(({ category }) => !filter || category === filter.category),
    metrics: () => ({ totalCount: all().length, storageUsed: all().length / room })
  }
}
