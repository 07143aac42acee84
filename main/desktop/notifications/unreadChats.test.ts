import { expect, it, test } from "vitest"
import type { PendingAsksState, UnreadChat } from "#shared/desktop/notifications/rpc.ts"
import type { DockBadgeMode } from "#shared/desktop/notifications/settings.ts"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import { findNewlyUnread } from "./announceReplies.ts"
import { computeBadge, type DockBadge } from "./computeBadge.ts"
import { describeReplies, type ChatNews } from "./describeReplies.ts"
import { ShownNotices } from "./ShownNotices.ts"

const loading: PendingAsksState = { active: true, count: null }

test.for<readonly [DockBadgeMode, PendingAsksState | null, DockBadge]>([
  ["none", { active: true, count: 2 }, { count: 0, source: "none" }],
  ["asks", null, { count: 0, source: "asks_loading" }],
  ["asks", loading, { count: 0, source: "asks_loading" }],
  ["asks", { active: true, count: 2 }, { count: 2, source: "asks" }],
  ["asks", { active: false }, { count: 5, source: "unread" }],
  ["unread", { active: true, count: 2 }, { count: 5, source: "unread" }]
])("with mode %s and questions %j the badge is %j", ([mode, pendingAsks, badge]) => {
  expect(computeBadge(5, pendingAsks, mode)).toEqual(badge)
})

const unread = (...ids: readonly string[]): UnreadChat[] =>
  ids.map((id) => ({ id, title: null, route: `/chat/${id}`, updatedAt: 0 }))

it("takes only what was read until now for news, and nothing right after a start", () => {
  expect(findNewlyUnread(null, unread("a"))).toEqual([])
  expect(findNewlyUnread(unread("a"), unread("b", "a"))).toEqual(unread("b"))
  expect(findNewlyUnread(unread("a"), null)).toEqual([])
})

it("tells of answers, and of questions also to who wants to hear of nothing else", () => {
  const [first, second] = unread("a", "b") as [UnreadChat, UnreadChat]
  const answer = aMessage({
    role: "assistant",
    contentChunks: [{ type: "text", text: "**Four** hours" }]
  })
  const question = aMessage({
    role: "assistant",
    contentChunks: [
      {
        type: "task_callback",
        callbackId: "q",
        callbackName: "ask_user_confirmation",
        input: { taskCallId: "t", taskName: "send" },
        result: { status: "pending" }
      }
    ]
  })
  const news: ChatNews[] = [
    { chat: { ...first, title: "Cold room" }, answer },
    { chat: second, answer: question }
  ]
  const notice = { title: "Cold room", body: "Four hours", kind: "chatResponse", count: 1 }
  expect(describeReplies(news.slice(0, 1), "all")).toEqual({ ...notice, route: "/chat/a" })
  expect(describeReplies(news.slice(0, 1), "blocking")).toBeNull()
  expect(describeReplies(news, "blocking")).toEqual({
    title: "New answer",
    body: "Waiting for your answer",
    kind: "chatBlocking",
    count: 1,
    route: "/chat/b"
  })
  expect(describeReplies(news, "all")).toMatchObject({ count: 2, body: "Cold room", route: null })
  expect(describeReplies(news, "none")).toBeNull()
})

it("takes a notice away when its last chat has been read", () => {
  const shown = new ShownNotices()
  const [one, both] = [shown.add(["a"]), shown.add(["a", "b"])]
  shown.closeRead(new Set(["b", "c"]))
  expect([one.aborted, both.aborted]).toEqual([true, false])
  shown.closeRead(new Set())
  expect(both.aborted).toBe(true)
})
