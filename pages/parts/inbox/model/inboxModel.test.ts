/*
 * Checks the inbox's pure model functions against a fixed moment: where an item is placed, how
 * entries are grouped, searched and counted, and how times are worded. The moments here come from
 * the machine's local clock and `copy` leaves `timeZone` undefined, so expected hours hold only if
 * formatting uses the same local zone. Most tables feed one function. The group tests send one
 * shared list through `toGroupsOf` and `toSummaryOf`.
 */
import { describe, expect, it } from "vitest"
import { dayLabel, laterMoment, rowWhenOf, settledWhen, timeOf, type TimeCopy } from "./days.ts"
import { toGroupsOf, toSummaryOf, type EntryFacts } from "./groups.ts"
import { placingOf } from "./placingOf.ts"

/** Wednesday, on the clocks of this machine. */
const now = new Date(2026, 3, 8, 12).getTime()
const at = (day: number, hour: number, minute = 0): number =>
  new Date(2026, 3, day, hour, minute).getTime()

/**
 * `settledAt` and `backAt` merely join the parts they get and drop the missing ones. The expected
 * strings thus show which of day, date and time the model handed over.
 */
const copy: TimeCopy = {
  locale: "en-GB",
  timeZone: undefined,
  today: "Today",
  yesterday: "Yesterday",
  settledAt: ({ day, date, time }) => [day, date, time].filter(Boolean).join(" "),
  backAt: ({ day, date, time }) => [day, date, time].filter(Boolean).join(" ")
}

// The snooze limit is strict: `now + 1` is still later, while exactly `now` is waiting again. The
// closed notice ends up settled because status is looked at before kind.
it.each([
  { item: { kind: "question", status: "open" }, placing: { kind: "waiting" } },
  {
    item: { kind: "question", status: "open", snoozedUntil: now + 1 },
    placing: { kind: "later", until: now + 1 }
  },
  { item: { kind: "question", status: "open", snoozedUntil: now }, placing: { kind: "waiting" } },
  { item: { kind: "notice", status: "open" }, placing: { kind: "notice" } },
  { item: { kind: "notice", status: "closed", settledAt: 5 }, placing: { kind: "settled", at: 5 } }
])("places $item as $placing", ({ item, placing }) => {
  expect(placingOf(item, now)).toEqual(placing)
})

type Entry = EntryFacts & { readonly name: string }
/**
 * "About" is in the search text but in no name, so a search for it proves that `searchText` is
 * read.
 */
const entry = (name: string, placing: EntryFacts["placing"], createdAt = 0): Entry => ({
  name,
  placing,
  createdAt,
  searchText: `About ${name}`
})

describe("groups", () => {
  // Given out of the expected order, so sorting has to show. The first two are two minutes apart
  // but on either side of midnight, which must put them under different days.
  const entries = [
    entry("before midnight", { kind: "settled", at: at(7, 23, 59) }),
    entry("after midnight", { kind: "settled", at: at(8, 0, 1) }),
    entry("old", { kind: "waiting" }, 1),
    entry("in an hour", { kind: "later", until: now + 60 }),
    entry("soon", { kind: "later", until: now + 5 }),
    entry("new", { kind: "waiting" }, 2),
    entry("told", { kind: "notice" }),
    entry("by a wrong clock", { kind: "settled", at: at(9, 3) }),
    entry("long ago", { kind: "settled", at: at(2, 9) })
  ]
  // Entries serve as their own facts. Day heads are turned into their label and other heads into
  // their kind, so one list of strings can check both.
  const group = (words: string) =>
    toGroupsOf(entries, (facts) => facts, { words, now }).map(({ head, entries: found }) => ({
      head: head.kind === "day" ? dayLabel(head.day, copy) : head.kind,
      names: found.map(({ name }) => name)
    }))

  it("lists what waits first, and what is settled by days", () => {
    expect(group("")).toEqual([
      { head: "waiting", names: ["new", "old"] },
      { head: "later", names: ["soon", "in an hour"] },
      { head: "notices", names: ["told"] },
      { head: "Today", names: ["by a wrong clock"] },
      { head: "Today", names: ["after midnight"] },
      { head: "Yesterday", names: ["before midnight"] },
      { head: "Thursday 2 Apr", names: ["long ago"] }
    ])
  })

  it("finds each word, wherever it stands", () => {
    // Spaces around the words and their case don't count, nor does their order: the text is "About
    // before midnight". Groups without a match are left out altogether.
    expect(group(" midnight ABOUT ")).toEqual([
      { head: "Today", names: ["after midnight"] },
      { head: "Yesterday", names: ["before midnight"] }
    ])
  })

  it("counts what waits, and knows since when", () => {
    // Only "old" and "new" count, not the snoozed entry or the notice. `oldestAt` is the smaller
    // of their creation times, 1 and 2.
    expect(toSummaryOf(entries, (facts) => facts)).toEqual({
      kind: "waiting",
      count: 2,
      oldestAt: 1
    })
    expect(toSummaryOf([], (facts: Entry) => facts)).toEqual({ kind: "clear" })
  })
})

it.each([
  { locale: "de", hour: 9, time: "09:05" },
  { locale: "en-US", hour: 20, time: "8:05 PM" }
])("writes $hour:05 as $time in $locale", ({ locale, hour, time }) => {
  expect(timeOf(at(8, hour, 5), { locale, timeZone: undefined })).toBe(time)
})

// Counted from Wednesday the 8th: the 13th is five days off and its weekday is enough, but the
// 15th is a full week off, where "Wednesday" could mean today, so the date is given.
it.each([
  { until: at(8, 18), later: "today 18:00" },
  { until: at(9, 9), later: "tomorrow 09:00" },
  { until: at(13, 9), later: "other Monday 09:00" },
  { until: at(15, 9), later: "other 15 Apr 09:00" }
])("says $later", ({ until, later }) => {
  expect(copy.backAt(laterMoment(until, now, copy))).toBe(later)
})

// A settled row shows the time alone, even two days back, since its group's heading already names
// the day. A snoozed row has no such heading, so it names the day itself, with a capital letter.
it.each([
  { placing: { kind: "waiting" } as const, when: "5 minutes ago" },
  { placing: { kind: "later", until: at(9, 9) } as const, when: "Tomorrow 09:00" },
  { placing: { kind: "settled", at: at(6, 9) } as const, when: "09:00" }
])("ends a row of $placing with $when", ({ placing, when }) => {
  expect(rowWhenOf({ placing, createdAt: 0 }, now, () => "5 minutes ago", copy)).toBe(when)
})

it("says on which day something was settled", () => {
  expect(settledWhen(at(7, 9), now, copy)).toBe("yesterday 09:00")
  // Six days back still gets its date beside the weekday, unlike a coming day within the week,
  // which gets the weekday alone.
  expect(settledWhen(at(2, 9), now, copy)).toBe("other Thursday 2 Apr 09:00")
})
