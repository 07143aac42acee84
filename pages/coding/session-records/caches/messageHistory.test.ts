/*
 * Checks how stored messages, live messages and cuts change a cached history, on a real
 * `QueryClient`. The first three tests write the pages directly and compare turns, ids and
 * cursors. The last one runs an observer against a small paged store, since only a real fetch
 * shows whether older turns can still be reached.
 */
import { InfiniteQueryObserver, QueryClient } from "@tanstack/react-query"
import { expect, it, vi } from "vitest"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import type { MessageHistory } from "./cacheEntries.ts"
import {
  dropSessionMessagesInHistoryCut,
  retainLiveSessionMessagesInCache,
  selectFlatSessionMessages,
  upsertPersistedMessageToCache
} from "./messageHistory.ts"

const aMessage = (turn: number, fields: Partial<CodeSessionMessage> = {}): CodeSessionMessage => ({
  id: `m${turn}`,
  sessionId: "s",
  role: "assistant",
  turn,
  status: "complete",
  contentChunks: [],
  ...fields
})
/**
 * The same turn and role as the stored message, under another id.
 */
const projected = (turn: number) => aMessage(turn, { id: `projected-assistant-${turn}` })
const queryKey = codeTrpcKeys.sessions.messages.infiniteQueryKey({ sessionId: "s" })

/**
 * Turns are given the newest first, in each page and from page to page. The cursor names the last
 * turn of its page: [8, 7] gets "before 7".
 */
function aHistory(...pages: readonly (readonly number[])[]) {
  const queryClient = new QueryClient()
  queryClient.setQueryData(queryKey, {
    pages: pages.map((turns) => ({
      messages: turns.map((turn) => aMessage(turn)),
      nextCursor: `before ${turns.at(-1)}`
    })),
    pageParams: pages.map(() => null)
  })
  const read = (): MessageHistory => queryClient.getQueryData(queryKey)!
  const turns = () => read().pages.map(({ messages }) => messages.map(({ turn }) => turn))
  return { queryClient, read, turns }
}

it("has a stored message once, with the newest ones", () => {
  const { queryClient, read, turns } = aHistory([8, 7], [6, 5])
  // The first round takes `m6` from the second page and puts "a" in the first; the second round
  // replaces "a" with "b".
  for (const id of ["a", "b"]) upsertPersistedMessageToCache(queryClient, aMessage(6, { id }))
  expect(turns()).toEqual([[8, 7, 6], [5]])
  expect(selectFlatSessionMessages(read())?.map(({ id }) => id)).toEqual(["m5", "b", "m7", "m8"])
  // The very same array, not just an equal one.
  expect(selectFlatSessionMessages(read())).toBe(selectFlatSessionMessages(read()))
})

it("keeps what was followed live until the history has it", () => {
  const { queryClient, read, turns } = aHistory([8, 7])
  const before = read()
  retainLiveSessionMessagesInCache(queryClient, "s", [projected(8)])
  // Turn 8 is stored already, so not even a new object may come of it.
  expect(read()).toBe(before)
  retainLiveSessionMessagesInCache(queryClient, "s", [projected(8), projected(9)])
  expect(turns()).toEqual([[9, 8, 7]])
  // Turn 9 went in, but the live copy of turn 8 did not replace the stored one.
  expect(read().pages[0]!.messages[1]!.id).toBe("m8")
})

it("loses the way to older turns only with the message that names it", () => {
  const { queryClient, read } = aHistory([9, 6, 3], [2, 1])
  dropSessionMessagesInHistoryCut(queryClient, "s", { fromTurn: 4, throughTurn: 6 })
  // Turn 6 goes, but turn 3, which the cursor names, stays.
  expect(read().pages.map(({ nextCursor }) => nextCursor)).toEqual(["before 3", "before 1"])
  dropSessionMessagesInHistoryCut(queryClient, "s", { fromTurn: 3, throughTurn: 9 })
  // The second page keeps its cursor, so the way past the last loaded page is still open.
  expect(read().pages.map(({ nextCursor }) => nextCursor)).toEqual([null, "before 1"])
})

it("still reaches older turns after a cut has taken the oldest message that was loaded", async () => {
  let stored = [1, 2, 3, 4, 5, 6]
  const queryClient = new QueryClient()
  const observer = new InfiniteQueryObserver(queryClient, {
    queryKey,
    initialPageParam: null as string | null,
    queryFn: async ({ pageParam }) => {
      // A page ends just before the turn that its cursor names. With six stored, null gives [5, 6]
      // and the cursor "5", and "5" then gives [3, 4].
      const end = pageParam === null ? stored.length : stored.indexOf(Number(pageParam))
      if (end === -1) throw new Error("The cursor names a message that is gone")
      const page = stored.slice(Math.max(0, end - 2), end)
      const nextCursor = end > 2 ? String(page[0]) : null
      return { messages: page.toReversed().map((turn) => aMessage(turn)), nextCursor }
    },
    getNextPageParam: ({ nextCursor }) => nextCursor,
    retry: false
  })
  // Invalidation fetches anew only for a query that someone observes.
  const stop = observer.subscribe(() => {})
  const shown = () =>
    selectFlatSessionMessages(queryClient.getQueryData(queryKey))?.map(({ turn }) => turn)
  await vi.waitFor(() => expect(shown()).toEqual([5, 6]))

  stored = [1, 2, 3, 4]
  // The loaded page has the cursor "5", and turn 5 is now gone from the store: asking with it
  // would throw.
  dropSessionMessagesInHistoryCut(queryClient, "s", { fromTurn: 5, throughTurn: 6 })
  // The cut shows at once, before the new fetch has answered.
  expect(shown()).toEqual([])
  await vi.waitFor(() => expect(shown()).toEqual([3, 4]))
  await observer.fetchNextPage()
  // The fresh page came with the cursor "3", which still names a stored turn.
  expect(shown()).toEqual([1, 2, 3, 4])
  stop()
})
