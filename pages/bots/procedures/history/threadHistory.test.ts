/*
 * Checks which saved copies have to go, first in the pure choice by age, number, size and user,
 * then in the pruning that carries it out on a fake backend.
 */
import { expect, it } from "vitest"
import { pruneStore } from "./threadHistoryDatabase.ts"
import { evictions, HISTORY_CACHE_LIMITS, type ThreadHistoryMeta } from "./threadHistoryMeta.ts"

const aMeta = (key: string, savedAt: number, change: object = {}): ThreadHistoryMeta => ({
  key,
  account: "ada at home",
  userId: "ada",
  botId: "oska",
  threadId: key,
  speaker: "bot",
  savedAt,
  size: 10,
  ...change
})

/**
 * With 100 as now, a copy saved at 0 is exactly 100 old and stays, while one saved at -1 goes.
 */
const limits = { ageMs: 100, entries: 3, totalChars: 100 }

it.each([
  { when: "all is well", metas: [aMeta("a", 90), aMeta("b", 80)], gone: [] },
  {
    when: "there are too many",
    metas: [aMeta("a", 60), aMeta("b", 90), aMeta("c", 80), aMeta("d", 70)],
    gone: ["a"]
  },
  {
    when: "one takes all the room, and with it that of all older ones",
    metas: [aMeta("a", 90), aMeta("b", 80, { size: 101 }), aMeta("c", 70, { size: 1 })],
    gone: ["b", "c"]
  },
  { when: "one is old", metas: [aMeta("a", -1), aMeta("b", 0)], gone: ["a"] },
  {
    when: "one is somebody else's",
    metas: [aMeta("a", 99, { userId: "bo" }), aMeta("b", 1, { account: "ada elsewhere" })],
    gone: ["a"]
  }
])("knows which saved threads go when $when", ({ metas, gone }) => {
  // In the case of size, "a" brings the total to 10 and "b" to 111, over 100. "c" adds just 1 but
  // comes after it, at 112, so it goes, too.
  expect(evictions(metas, "ada", 100, limits)).toEqual(gone)
})

it("drops with them what it can't read, in one go", async () => {
  const removed: (readonly string[])[] = []
  // The last one has no key to remove it by, so it is neither kept nor evicted.
  const stored: unknown[] = [
    aMeta("a", 1),
    aMeta("old", 1 - HISTORY_CACHE_LIMITS.ageMs),
    { ...aMeta("speaker", 1), speaker: "somebody" },
    { ...aMeta("size", 1), size: "10" },
    { nothing: "that has a key" }
  ]
  const backend = {
    listMeta: async () => stored,
    remove: async (keys: readonly string[]) => void removed.push(keys)
  }
  const { kept, evicted } = await pruneStore(backend, "ada", 2)
  expect(kept.map(({ key }) => key)).toEqual(["a"])
  expect(removed).toEqual([evicted])
  expect(evicted).toEqual(["old", "speaker", "size"])
  // Leaves only "a", so the second pruning has nothing to remove and mustn't call the backend.
  stored.splice(1)
  await pruneStore(backend, "ada", 2)
  expect(removed).toHaveLength(1)
})
