/*
 * Checks the palette's pure functions without drawing anything: filtering and ranking, shortcut
 * keywords, first-page input, groups, recent commands, switcher steps, message previews and dates.
 * Most cases are tables of input and expected result. The date tests alone replace the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import { appCommands, sivoKeyComboMatchesQuery } from "#shared/desktop/keybindings/index.ts"
import { formatArticleDate, formatRelativeTime, groupRecentChatsByDate } from "./chats/chatDates.ts"
import { splitMessageSearchPreview } from "./chats/searchHighlights.ts"
import { partitionByCategory } from "./commands/partitionByCategory.ts"
import { parseHomeInput } from "./input/parseHomeInput.ts"
import { recordRecentId, resolveRecentCommands } from "./recents/cmdkRecents.ts"
import { createCmdkFilter } from "./rows/createCmdkFilter.ts"
import { displayedEntityRows, MAX_ENTITY_GROUP_ROWS } from "./rows/displayedEntityRows.ts"
import { entityFooterValue, entityResultValue } from "./rows/entityValues.ts"
import { rankEntitiesByTitle } from "./rows/rankEntitiesByTitle.ts"
import { parseShortcutKeyword, shortcutKeyword } from "./rows/shortcutKeywords.ts"
import { firstSelection, stepSelection } from "./switcher/steps.ts"

/**
 * "mod" is Ctrl on Linux and ⌘ on macOS, as the table of queries below shows.
 */
const ctrlK = { type: "chord", key: "k", modifiers: ["mod"] } as const

describe("the filter", () => {
  // The order of the sources is the order of their bands, the highest first.
  const all = createCmdkFilter(["commands", "sessions", "chats"])
  // The second keyword starts like a shortcut but cannot be parsed. The filter has to pass over it
  // and still find the others.
  const keywords = [
    shortcutKeyword({ platform: "linux", binding: ctrlK }),
    "shortcut:linux:{",
    "find"
  ]

  it("puts a command on top that is typed by its keys or its whole name", () => {
    const byName = all("Open settings", "Open settings")
    // Typing the keys is worth exactly as much as typing the whole name.
    expect(all("Open settings", "ctrl k", keywords)).toBe(byName)
    expect(byName).toBeGreaterThan(all("Open settings", "ost"))
    expect(all("Open settings", "find", keywords)).toBeGreaterThan(0)
    expect(all("Open settings", "zebra", keywords)).toBe(0)
  })

  it("keeps each source in its band, its footer below what was found", () => {
    const scores = [
      all("Open settings", "ost"),
      all(entityResultValue("sessions", "a:b"), "anything"),
      all(entityFooterValue("sessions", "see-all"), "anything"),
      all(entityResultValue("chats", "a"), "anything")
    ]
    // The list is written from best to worst, so sorting must leave it unchanged: even a command
    // matched by scattered letters stands above a session, and a session's footer above a chat.
    expect(scores).toEqual(scores.toSorted((a, b) => b - a))
    // The lowest band must stay above 0, the score of what is hidden.
    expect(scores.at(-1)).toBeGreaterThan(0)
  })

  it("hides what the page does not show", () => {
    const chats = createCmdkFilter(["chats"])
    expect(chats("Open settings", "open")).toBe(0)
    expect(chats(entityResultValue("sessions", "a"), "open")).toBe(0)
  })
})

// The modifiers must match exactly: a bare "k" has too few, "ctrl shift k" too many, and "ctrl k"
// is the wrong one on macOS.
it.each([
  ["ctrl+k", "linux", true],
  ["Control K", "linux", true],
  ["⌘K", "macos", true],
  ["cmd k", "macos", true],
  ["ctrl k", "macos", false],
  ["k", "linux", false],
  ["ctrl shift k", "linux", false]
] as const)("reads %s as keys on %s: %s", (query, platform, expected) => {
  expect(sivoKeyComboMatchesQuery(ctrlK, query, platform)).toBe(expected)
})

it("refuses keywords that are no shortcuts", () => {
  const keyword = shortcutKeyword({ platform: "macos", binding: ctrlK })
  expect(parseShortcutKeyword(keyword)).toEqual({ platform: "macos", binding: ctrlK })
  // In turn: an unknown platform, a payload that does not parse, and one that parses but is no
  // binding.
  const others = [keyword.replace("macos", "amiga"), "shortcut:macos:no", "shortcut:macos:{}"]
  expect(others.map(parseShortcutKeyword)).toEqual([undefined, undefined, undefined])
})

// A prefix counts at the very start only. Spaces after it go, but a trailing one stays: "#  cold "
// searches for "cold ".
it.each([
  ["?", { type: "help" }],
  ["?x", { type: "search", search: "?x" }],
  ["#  cold ", { type: "scope", scope: { prefix: "#" }, search: "cold " }],
  [" #cold", { type: "search", search: " #cold" }]
])("understands %j on the first page", (input, expected) => {
  expect(parseHomeInput(input, [{ prefix: "@" }, { prefix: "#" }])).toEqual(expected)
})

it("ranks titles, and takes scattered letters only where no title holds the words", () => {
  // "Recorded milk, Friday" has the letters of "cold" scattered, and must stay out as long as
  // other titles hold the word.
  const titles = ["A cold brew", "Cold", "Recorded milk, Friday", "Cold room", "Bank", "Check sees"]
  const rank = (search: string) => rankEntitiesByTitle(titles, search, (title) => ({ title }))
  // The whole title comes first, then the one that starts with the word, then the one with it
  // further in.
  expect(rank(" cold ")).toEqual({
    items: ["Cold", "Cold room", "A cold brew"],
    isScattered: false
  })
  // No title holds "cheese", so loose matches are let in and marked as scattered.
  expect(rank("cheese")).toEqual({ items: ["Check sees"], isScattered: true })
  expect(rank("  ").items).toEqual([])
})

it("leads to more rows only from a preview that was cut", () => {
  // One row more than a preview holds; `fitting` below has exactly the maximum.
  const rows = Array.from({ length: MAX_ENTITY_GROUP_ROWS + 1 }, (_, index) => index)
  const fitting = rows.slice(1)
  expect(displayedEntityRows(rows, { type: "preview" })).toEqual({
    rows: rows.slice(0, -1),
    hasMore: true
  })
  expect(displayedEntityRows(fitting, { type: "preview" })).toEqual({
    rows: fitting,
    hasMore: false
  })
  // Cutting to a requested count does not report more rows, though there are some.
  expect(displayedEntityRows(rows, { type: "first", count: 2 })).toEqual({
    rows: [0, 1],
    hasMore: false
  })
})

it("leaves to others only the categories that they show", () => {
  const { newChat, goToCode, reload, openSettings } = appCommands
  // `reload` is in the "view" category, which the caller claims but `handWritten` has no field
  // for, so it is in neither result. `goToCode` and `openSettings` are not claimed and go to
  // `own`.
  const commands = [newChat, goToCode, reload, openSettings]
  expect(partitionByCategory(commands, ["chats", "view"])).toEqual({
    handWritten: { chats: [newChat], modes: [], settings: [] },
    own: [goToCode, openSettings]
  })
  expect(partitionByCategory(commands, []).own).toEqual(commands)
})

it("remembers each command once, and shows those that can run", () => {
  // A known id moves to the front and the length stays the same; a new id pushes the oldest out,
  // here "e".
  expect(recordRecentId(["a", "b", "c", "d", "e"], "c")).toEqual(["c", "a", "b", "d", "e"])
  expect(recordRecentId(["a", "b", "c", "d", "e"], "f")).toEqual(["f", "a", "b", "c", "d"])
  // The order comes from the recent ids, not from the commands, and an id without a command is
  // dropped.
  expect(resolveRecentCommands(["b", "gone", "a"], [{ id: "a" }, { id: "b" }])).toEqual([
    { id: "b" },
    { id: "a" }
  ])
})

// With a current session at index 0, the first step forward goes to 1, without one to 0. Steps
// wrap around: from index 1 of 2 the next is 0, and a single session stays at 0.
it.each([
  { count: 3, hasCurrent: true, direction: "forward", first: 1, next: 2 },
  { count: 3, hasCurrent: false, direction: "forward", first: 0, next: 1 },
  { count: 3, hasCurrent: true, direction: "backward", first: 2, next: 1 },
  { count: 1, hasCurrent: true, direction: "forward", first: 0, next: 0 },
  { count: 2, hasCurrent: true, direction: "forward", first: 1, next: 0 }
] as const)("steps $direction through $count sessions", ({ first, next, ...start }) => {
  expect(firstSelection(start)).toBe(first)
  expect(stepSelection(first, start.count, start.direction)).toBe(next)
})

// In the expected text, bars separate the parts and brackets mark the highlighted ones. A
// highlight that is never closed runs to the end. Markdown signs and link targets go, while the
// words stay.
it.each([
  ["the <b>cold</b> room", "the |[cold]| room"],
  ["a <b>b <b>c</b> d", "a |[b ]| d"],
  ["so <b>cold", "so |[cold]"],
  ["# Title\n- see [the <b>log</b>](https://x.test)\n2*3*4 `x`", "Title see the |[log]| 234 x"],
  ["<think>why</think>```ts\nlet a", "why let a"]
])("shows the message piece %j", (highlight, expected) => {
  const parts = splitMessageSearchPreview(highlight)
  const marked = parts.map(({ isHighlighted, text }) => (isHighlighted ? `[${text}]` : text))
  expect(marked.join("|")).toBe(expected)
})

describe("dates", () => {
  // Months count from 0, so this is noon on 1 March 2026, local time.
  const now = new Date(2026, 2, 1, 12)
  // Date alone is faked; timers keep running as usual.
  beforeEach(() => void vi.useFakeTimers({ now, toFake: ["Date"] }))
  afterEach(() => void vi.useRealTimers())
  const minute = 60_000
  const day = 24 * 60 * minute

  // The age is subtracted from now, so a negative one lies ahead. Parts of a unit are dropped: 1.5
  // minutes read as 1, and a millisecond short of 30 days as 29. From 30 days on the date is
  // shown.
  it.each([
    [0, "now"],
    [-1.5 * minute, "in 1 minute"],
    [30 * day - 1, "29 days ago"],
    [30 * day, "1/30/2026"]
  ])("%d ms ago is %s", (age, expected) => {
    expect(formatRelativeTime(now.getTime() - age, "en", now.getTime())).toBe(expected)
  })

  // The long form has the time throughout and leaves out the current year; the short form has the
  // time just for today.
  it.each([
    [new Date(2026, 2, 1, 9, 5), "9:05 AM", "9:05 AM"],
    [new Date(2026, 1, 28, 9, 5), "yesterday, 9:05 AM", "yesterday"],
    [new Date(2026, 0, 2, 9, 5), "01/02 9:05 AM", "01/02/2026"],
    [new Date(2025, 0, 2, 9, 5), "01/02/2025 9:05 AM", "01/02/2025"]
  ])("%s, long and short", (date, long, short) => {
    const options = { yesterdayTranslation: "yesterday", locale: "en" }
    // Intl may put a special space before AM, so each kind of white space is made a plain one
    // before comparing.
    const format = (format: "long" | "short") =>
      formatArticleDate(date, { ...options, format }).replaceAll(/\s/g, " ")
    expect([format("long"), format("short")]).toEqual([long, short])
  })

  it("has each day once, in the order of the chats", () => {
    // The first and third chat share a day with another between them, so grouping cannot rely on
    // neighbours. A group takes its date from its first chat, and its key counts months from 1.
    const [today, before, later] = [now, new Date(2026, 1, 3), new Date(2026, 2, 1, 8)]
    const chats = [today, before, later].map((updatedAt) => ({ updatedAt }))
    expect(groupRecentChatsByDate(chats)).toEqual([
      { key: "2026-3-1", date: today, chats: [chats[0], chats[2]] },
      { key: "2026-2-3", date: before, chats: [chats[1]] }
    ])
  })
})
