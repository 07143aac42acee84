import { QueryClient, QueryObserver } from "@tanstack/react-query"
import { beforeEach, expect, it, vi } from "vitest"
import { procedureUtils } from "../../../service/query/index.ts"
import { aListChat } from "../examples/aListChat.ts"
import { prependChatLastItem, type ChatLast } from "./chatLast.ts"
import { needsChatOriginLookup } from "./findChat.ts"
import { editQueries, restoreQueriesSnapshot } from "./queriesSnapshot.ts"
import { invalidateSidebarQueries } from "./refreshSidebarQueries.ts"

const listKey = (input: { pinned?: boolean; includeScheduledTaskChats?: boolean }) =>
  procedureUtils.chat.last.queryKey(input)
const pinnedKey = listKey({ pinned: true })
const otherKey = listKey({ pinned: false })

let queryClient: QueryClient
beforeEach(() => {
  queryClient = new QueryClient()
})

/** A list that is on screen. Tells when it is read. */
function show(queryKey: readonly unknown[]) {
  const read = vi.fn(async () => ({ items: [aListChat({ id: "from the service" })] }))
  new QueryObserver(queryClient, { queryKey, queryFn: read, staleTime: Infinity }).subscribe(
    () => {}
  )
  return read
}

/** A change of a chat's place that the service has not answered yet. */
function beginPin() {
  const { promise, resolve } = Promise.withResolvers<void>()
  const mutationKey = procedureUtils.chat.setPinned.mutationKey()
  const mutation = queryClient
    .getMutationCache()
    .build(queryClient, { mutationKey, mutationFn: () => promise })
  const settled = mutation.execute(undefined)
  return async () => {
    resolve()
    await settled
  }
}

it("reads the lists once, after the last change of a chat's place", async () => {
  queryClient.setQueryData(pinnedKey, { items: [] })
  queryClient.setQueryData(otherKey, { items: [] })
  const reads = [show(pinnedKey), show(otherKey)]
  const [endFirst, endSecond] = [beginPin(), beginPin()]
  invalidateSidebarQueries(queryClient, [pinnedKey])
  invalidateSidebarQueries(queryClient, [otherKey])
  invalidateSidebarQueries(queryClient, [pinnedKey, otherKey])
  await endFirst()
  expect(reads.map(({ mock }) => mock.calls.length)).toEqual([0, 0])
  await endSecond()
  await vi.waitFor(() => expect(reads.map(({ mock }) => mock.calls.length)).toEqual([1, 1]))
})

it("begins a first load again that was under way during the change", async () => {
  const read = show(pinnedKey)
  const end = beginPin()
  invalidateSidebarQueries(queryClient, [pinnedKey])
  const { promise: never } = Promise.withResolvers<never>()
  read.mockReturnValueOnce(never)
  await end()
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2))
})

it("undoes a refused edit, except where something newer has come", () => {
  const before = { items: [aListChat()] }
  queryClient.setQueryData(pinnedKey, before)
  queryClient.setQueryData(otherKey, before)
  const snapshot = editQueries<ChatLast>(queryClient, procedureUtils.chat.last.pathKey(), (list) =>
    prependChatLastItem(list, aListChat({ id: "b" }))
  )
  const newer = { items: [aListChat({ id: "c" })] }
  queryClient.setQueryData(otherKey, newer)
  restoreQueriesSnapshot(queryClient, snapshot)
  expect(queryClient.getQueryData(pinnedKey)).toEqual(before)
  expect(queryClient.getQueryData(otherKey)).toEqual(newer)
})

const page = (id: string) => ({ items: [aListChat({ id })] })

it("puts a chat at the top of a long list, unless it stands on a later page", () => {
  const list: ChatLast = { pages: [page("a"), page("b")], pageParams: [null, null] }
  expect(prependChatLastItem(list, aListChat({ id: "b" }))).toBe(list)
  const changed = prependChatLastItem(list, aListChat({ id: "c" }))
  expect("pages" in changed && changed.pages.map(({ items }) => items.map(({ id }) => id))).toEqual(
    [["c", "a"], ["b"]]
  )
})

it("has to ask for a chat's origin only when some list leaves chats of tasks out", () => {
  queryClient.setQueryData(listKey({}), { items: [] })
  expect(needsChatOriginLookup(queryClient, "a")).toBe(false)
  queryClient.setQueryData(listKey({ includeScheduledTaskChats: false }), { items: [] })
  expect(needsChatOriginLookup(queryClient, "a")).toBe(true)
  queryClient.setQueryData(procedureUtils.scheduledTask.listLatestExecutions.infiniteQueryKey({}), {
    pages: [
      {
        items: [
          {
            id: "1",
            taskId: "t",
            chatId: "a",
            productType: "work",
            status: "running",
            executedAt: new Date()
          }
        ]
      }
    ],
    pageParams: [null]
  })
  expect(needsChatOriginLookup(queryClient, "a")).toBe(false)
})
