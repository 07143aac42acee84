import type { PendingAsksState, UnreadChat } from "#shared/notifications/rpc.ts"
import type { DockBadgeMode } from "#shared/notifications/settings.ts"
import { expect, it, test } from "vitest"
import { findNewlyUnread } from "./announceReplies.ts"
import { computeBadge, type DockBadge } from "./computeBadge.ts"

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
