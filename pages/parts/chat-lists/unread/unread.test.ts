import { QueryClient } from "@tanstack/react-query"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { UnreadChat } from "#shared/service/notifications.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { chatAppStore } from "../chatAppStore.ts"
import {
  MARKED_AHEAD_OF_SERVER_MS,
  markUnreadAheadOfServer,
  withChatsMarkedUnreadAheadOfServer
} from "./finishedReplies.ts"
import { upsertUnreadChatInCache } from "./unreadChatsCache.ts"

const unreadKey = procedureUtils.notifications.unreadChats.queryKey()
const projectKey = (id: string) => procedureUtils.project.byId.queryKey({ id })
const productType = "work"
const known: UnreadChat = { chatId: "old", projectId: "p", productType: "chat" }

let queryClient: QueryClient
beforeEach(() => {
  queryClient = new QueryClient()
  chatAppStore.setUnreadChats([])
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

it("files an unread chat under one project, and lets both projects be read again", () => {
  for (const id of ["a", "b", "c"]) queryClient.setQueryData(projectKey(id), {} as never)
  const isStale = (id: string) => queryClient.getQueryState(projectKey(id))?.isInvalidated
  markUnreadAheadOfServer(queryClient, { chatId: "x", projectId: "a", productType })
  markUnreadAheadOfServer(queryClient, { chatId: "x", productType })
  expect(chatAppStore.getState().unreadProjectChatIdsMap).toEqual({ a: { x: true } })
  expect(["a", "b", "c"].map(isStale)).toEqual([true, false, false])
  markUnreadAheadOfServer(queryClient, { chatId: "x", projectId: "b", productType })
  expect(chatAppStore.getState().unreadProjectChatIdsMap).toEqual({ b: { x: true } })
  expect(["a", "b", "c"].map(isStale)).toEqual([true, true, false])
  markUnreadAheadOfServer(queryClient, { chatId: "x", projectId: null, productType })
  expect(chatAppStore.getState().unreadProjectChatIdsMap).toEqual({})
})

it("keeps what is known of a chat that becomes unread again", () => {
  queryClient.setQueryData(unreadKey, [{ ...known, chatId: "first" }, known])
  upsertUnreadChatInCache(queryClient, { chatId: "old", productType: null })
  expect(queryClient.getQueryData(unreadKey)).toEqual([known, { ...known, chatId: "first" }])
  upsertUnreadChatInCache(queryClient, { chatId: "old", projectId: null })
  expect(queryClient.getQueryData(unreadKey)?.[0]).toEqual({ ...known, projectId: null })
})

it("adds to the service's list what it does not know yet, for a while", () => {
  const ahead = { chatId: "x", projectId: "a", productType } as const
  markUnreadAheadOfServer(queryClient, ahead)
  markUnreadAheadOfServer(queryClient, { ...ahead, chatId: "read meanwhile" })
  chatAppStore.markChatReadInStore("read meanwhile")
  expect(withChatsMarkedUnreadAheadOfServer([known])).toEqual([known, ahead])
  expect(withChatsMarkedUnreadAheadOfServer([ahead, known])).toEqual([ahead, known])
  vi.advanceTimersByTime(MARKED_AHEAD_OF_SERVER_MS)
  expect(withChatsMarkedUnreadAheadOfServer([])).toEqual([ahead])
  vi.advanceTimersByTime(1)
  expect(withChatsMarkedUnreadAheadOfServer([])).toEqual([])
})
