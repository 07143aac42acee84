/*
 * Checks two helpers against fixed local dates: groupChatsByUpdatedDate, which sorts chats into
 * day groups, and tellApart, which picks the date parts for chats of the same title. Each result
 * is flattened to short strings, so an expectation shows the order of groups and ids too.
 */
import { expect, it } from "vitest"
import { groupChatsByUpdatedDate } from "./dateGroups.ts"
import { tellApart } from "./tellApart.ts"

/**
 * Months count from 0, so this is 30 March, in local time like the day starts it is held against.
 */
const now = new Date(2026, 2, 30, 15, 20)
const chat = (id: string, ...date: [number, number, number, number?, number?]) => ({
  id,
  updatedAt: new Date(...date)
})
const groups = (
  chats: readonly ReturnType<typeof chat>[],
  keys: Parameters<typeof groupChatsByUpdatedDate>[2]
) =>
  groupChatsByUpdatedDate(chats, now, keys).map(
    ({ key, chats }) => `${key}: ${chats.map(({ id }) => id).join(" ")}`
  )

it("groups chats by day, each in the newest group that it reaches", () => {
  const chats = [
    chat("b", 2026, 2, 30, 9),
    chat("a", 2026, 2, 30),
    // The clocks went forward on this day.
    chat("c", 2026, 2, 29),
    chat("d", 2026, 2, 28, 23, 59),
    chat("e", 2026, 1, 28),
    chat("f", 2026, 1, 27)
  ]
  // 30 days before 30 March is 28 February: "e" stands exactly on that start and is let in, "f" a
  // day earlier is not.
  expect(groups(chats, ["today", "yesterday", "last_week", "last_month"])).toEqual([
    "today: b a",
    "yesterday: c",
    "last_week: d",
    "last_month: e",
    "older: f"
  ])
  expect(groups(chats, ["today", "yesterday"])).toEqual([
    "today: b a",
    "yesterday: c",
    "older: d e f"
  ])
  expect(groups([], ["today"])).toEqual([])
})

const named = (title: string, ...rest: Parameters<typeof chat>) => ({
  ...chat(...rest),
  title,
  userTitle: null,
  generatedTitle: null
})

it("tells chats apart that are called alike, by their day or their time", () => {
  const chats = [
    named("Briefing", "today", 2026, 2, 30, 9),
    named("Briefing", "once", 2026, 2, 23, 9),
    named("Briefing", "early", 2026, 2, 16, 9),
    named("Briefing", "late", 2026, 2, 16, 18),
    named("Invoices", "other", 2026, 2, 16, 9),
    named("", "new", 2026, 2, 30, 9),
    named("", "newer", 2026, 2, 30, 10)
  ]
  // The two untitled chats get no entry, nor does the only "Invoices".
  const parts = tellApart(chats, new Date(2026, 2, 30).getTime())
  expect([...parts].map(([id, needed]) => `${id}: ${Object.keys(needed).join(" ")}`)).toEqual([
    "today: hour minute",
    "once: month day",
    "early: month day hour minute",
    "late: month day hour minute"
  ])
})
