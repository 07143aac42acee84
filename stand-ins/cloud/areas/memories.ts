/*
 * Lists, adds, changes and deletes the memories among a person's own data. Changing and deleting
 * read the whole list and write a whole list back.
 */
import type { MemoriesHandlers } from "#shared/service/memories.ts"
import { findOne } from "../base/findOne.ts"
import { readMemories, remember, writeMemories } from "../chats/memories.ts"
import type { Account } from "../people/Account.ts"

/** So many fill the storage. */
const room = 200

export const memories = ({ own }: Account, now: () => number): MemoriesHandlers => ({
  feature: () => ({ isEnabled: true }),
  list: (filter) =>
    readMemories(own).filter(({ category }) => !filter || category === filter.category),
  metrics() {
    const { length: totalCount } = readMemories(own)
    // A share, not a count: 50 memories give 0.25.
    return { totalCount, storageUsed: totalCount / room }
  },
  add: (contents) => remember(own, contents, now()),
  update({ id, content }) {
    const all = readMemories(own)
    const updated = { ...findOne(all, (memory) => memory.id === id), content }
    // Mapping keeps the changed memory at its place in the list.
    writeMemories(
      own,
      all.map((memory) => (memory.id === id ? updated : memory))
    )
    return updated
  },
  delete(ids) {
    const deleted = new Set(ids)
    // Ids that match no memory change nothing.
    writeMemories(
      own,
      readMemories(own).filter(({ id }) => !deleted.has(id))
    )
  }
})
