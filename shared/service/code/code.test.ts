/*
 * Checks four small rules of coding sessions, each apart from the others: which loop schedules are
 * accepted, how pinned sessions are ordered, how runs of text are joined, and which pause reason
 * is given for a subscription. The tables hold input and expected result side by side, so a new
 * case is a new row.
 */
import { expect, it } from "vitest"
import { comparePinnedSessions } from "./comparePinnedSessions.ts"
import { joinWords } from "./joinWords.ts"
import { LoopScheduleSchema } from "./sessions.ts"
import { subscriptionPauseReason } from "./subscriptionPauseReason.ts"

// Exactly one of the two fields must be given; an empty `cron` is refused even though it is not
// null.
it.each([
  { intervalSeconds: 60, cron: null, isTaken: true },
  { intervalSeconds: null, cron: "0 9 * * *", isTaken: true },
  { intervalSeconds: null, cron: "", isTaken: false },
  { intervalSeconds: 60, cron: "0 9 * * *", isTaken: false },
  { intervalSeconds: null, cron: null, isTaken: false }
])("takes one kind of schedule: $intervalSeconds, $cron", ({ isTaken, ...schedule }) => {
  expect(LoopScheduleSchema.safeParse(schedule).success).toBe(isTaken)
})

it("puts what was pinned last first", () => {
  // "a" and "b" share a time, so the ids decide, the greater first. They stand here the other way
  // round, since a stable sort would otherwise hide a missing tie-break.
  const sessions = [
    { id: "never", pinnedAt: null },
    { id: "a", pinnedAt: "2026-01-01T00:00:00Z" },
    { id: "late", pinnedAt: "2026-02-01T00:00:00Z" },
    { id: "b", pinnedAt: "2026-01-01T00:00:00Z" }
  ]
  const ids = sessions.toSorted(comparePinnedSessions).map(({ id }) => id)
  expect(ids).toEqual(["late", "b", "a", "never"])
})

it.each([
  { left: "ask", right: "@Git", joined: "ask @Git" },
  { left: "@Git", right: ", now", joined: "@Git, now" },
  { left: "(", right: "@Git", joined: "(@Git" },
  { left: "ask ", right: "@Git", joined: "ask @Git" },
  { left: "", right: "@Git", joined: "@Git" }
])("$left and $right make $joined", ({ left, right, joined }) => {
  expect(joinWords(left, right)).toBe(joined)
})

/**
 * Rows override single fields of this one. Disabled, "merge_conflict" yields no reason while
 * "no_access" still does.
 */
const paused = { state: "paused" as const, enabled: true }
it.each([
  { subscription: { ...paused, pauseReason: "merge_conflict" }, reason: "merge_conflict" },
  { subscription: { ...paused, pauseReason: "new here" }, reason: "unknown" },
  { subscription: { ...paused, enabled: false, pauseReason: "merge_conflict" }, reason: undefined },
  { subscription: { ...paused, enabled: false, pauseReason: "no_access" }, reason: "no_access" },
  { subscription: { ...paused, state: "active" as const, pauseReason: null }, reason: undefined }
])("$subscription is paused for $reason", ({ subscription, reason }) => {
  expect(subscriptionPauseReason(subscription)).toBe(reason)
})
