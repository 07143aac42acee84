/*
 * Checks where withPending puts unsent messages among those shown, and when it marks one as
 * waiting behind an earlier one.
 */
import { expect, it } from "vitest"
import { triedAgain } from "../outbox/outbox.ts"
import type { OutboxMessage } from "../outbox/OutboxMessage.ts"
import type { UserItem } from "./ThreadItem.ts"
import { withPending } from "./withPending.ts"

const said = (at: number): UserItem => ({
  kind: "user",
  id: `said ${at}`,
  at,
  sessionKey: null,
  text: "",
  notes: null,
  files: []
})
/**
 * Order and first try follow sentAt, so a later time also means a later place in the outbox.
 */
const unsent = (sentAt: number, shownBefore: number): OutboxMessage => ({
  key: `unsent ${sentAt}`,
  text: "",
  content: [],
  notes: [],
  sentAt,
  firstTriedAt: sentAt,
  seq: sentAt,
  shownBefore,
  status: { kind: "sending", attempts: 0, cause: null }
})

// Message 30 goes before the first user message that is later and has at least shownBefore others
// ahead of it. With 0 or 1 that is 40, at index 2. With 3, only two stand before 40, so it goes
// before 50.
it.each([
  { when: "before the thread was there", shownBefore: 0, place: 2 },
  { when: "before earlier messages were loaded", shownBefore: 1, place: 2 },
  { when: "by a clock that is behind", shownBefore: 3, place: 3 }
])("finds the place of what was written $when", ({ shownBefore, place }) => {
  const items = withPending([said(10), said(20), said(40), said(50)], [unsent(30, shownBefore)])
  expect(items.findIndex(({ id }) => id === "unsent 30")).toBe(place)
})

const hasEarlierWaiting = (outbox: readonly OutboxMessage[]) =>
  withPending([], outbox).map((item) => item.kind === "pending_user" && item.hasEarlierWaiting)

it("says that earlier messages wait, only as long as they do", () => {
  const stuck = { ...unsent(1, 0), status: { kind: "not_sent", reason: "thread_offline" } as const }
  const tried = triedAgain([stuck], stuck.key, { now: 2, shownBefore: 0, newKey: "new" })
  expect(hasEarlierWaiting(tried)).toEqual([false])
  const next = unsent(3, 0)
  expect(hasEarlierWaiting([...tried, next])).toEqual([false, true])
  // The same message object was marked true just before, so an item remembered for it must not be
  // handed out again with the old mark.
  expect(hasEarlierWaiting([next])).toEqual([false])
})
