/*
 * Checks the calculations behind the storage settings without rendering anything: sizes and times
 * as text, rows, estimates, leftovers, notes, and how answers and events change the state. Most
 * inputs come from the example builders, with byte counts chosen so that a sum shows which parts
 * went into it. Times are passed in as numbers wherever a result depends on them, so those cases
 * do not hang on the clock.
 */
import { expect, it } from "vitest"
import type { StorageSnapshot, StorageUsage } from "#shared/desktop/local-code-storage/rpc.ts"
import {
  estimateArchive,
  estimateDelete,
  estimateDeleteSelection,
  findArchivedAlong
} from "./estimates.ts"
import { aSession, aSnapshot, aUsage, aWorktree } from "./examples/aSnapshot.ts"
import { formatBytes } from "./formatBytes.ts"
import { formatSince } from "./formatSince.ts"
import { leftoverItems, tooLargeNotice } from "./leftoverItems.ts"
import { buildSessionRows } from "./sessionRows.ts"
import { afterEvent, afterRead, type StorageState } from "./storageState.ts"
import { summaryNotes } from "./summaryNotes.ts"

// Units step by thousands, and a decimal is expected at 1,500 but not from 9,999 on, which rounds
// to 10 kB. Terabytes are the largest unit expected: 5e15 stays 5,000 TB. The German case shows
// that the separator follows the locale.
it.each([
  [0, "en", "0 bytes"],
  [999, "en", "999 bytes"],
  [1_500, "en", "1.5 kB"],
  [9_999, "en", "10 kB"],
  [10_500, "en", "11 kB"],
  [12_345_678, "en", "12 MB"],
  [5e15, "en", "5,000 TB"],
  [1_500, "de", "1,5 kB"]
])("writes %d bytes in %s as %s", (bytes, locale, text) => {
  expect(formatBytes(bytes, locale)).toBe(text)
})

// Twenty seconds round to 0 minutes and are raised to 1. 89 minutes are 1.48 hours, so 1; 36 hours
// are 1.5 days, so 2. One day becomes "yesterday" because the formatter uses `numeric: "auto"`.
it.each([
  [20 / 60, "1 minute ago"],
  [59, "59 minutes ago"],
  [89, "1 hour ago"],
  [36 * 60, "2 days ago"],
  [24 * 60, "yesterday"]
])("says of %d minutes: %s", (minutes, text) => {
  expect(formatSince(0, minutes * 60_000, "en")).toBe(text)
})

/**
 * Each worktree has its own power of ten and each history its own power of two, so any total can
 * be taken apart again: 1004 is "with-old" plus the history of "old". "gone" has no worktree, and
 * "old" names its worktree only through `worktreeId`, the fallback for an empty `worktreeIds`.
 */
const shared = aSnapshot({
  sessions: [
    aSession("a", { worktreeIds: ["own", "shared"], historyBytes: 1 }),
    aSession("b", { worktreeIds: ["shared", "gone"], historyBytes: 2 }),
    aSession("old", { archived: true, worktreeId: "with-old", historyBytes: 4 }),
    aSession("c", { worktreeIds: ["with-old", "changed", "unmeasured"], historyBytes: 8 })
  ],
  worktrees: [
    aWorktree("own", ["a"], 10),
    aWorktree("shared", ["a", "b"], 100),
    aWorktree("with-old", ["old", "c"], 1000),
    aWorktree("changed", ["c"], 10_000),
    aWorktree("unmeasured", ["c"], null),
    aWorktree("left", [], 100_000)
  ],
  deleteSuggestion: { sessionIds: ["old"], reclaimableBytes: 5, reclaimableAtLeast: false },
  leftoverCleanup: {
    worktreeIds: ["left"],
    unverifiedWorktreeIds: ["changed"],
    brokenWorktreeIds: [],
    unknownFolders: []
  }
})

// Shared worktrees count in full for each session: "shared" adds its 100 to both "a" and "b", so
// rows must not be summed to get the space used. The missing "gone" is skipped, and the unmeasured
// worktree adds 0 to the 11,008 of "c".
it("counts for a session what it holds", () => {
  const totals = buildSessionRows(shared).map(({ session, worktree, totalBytes }) => [
    session.sessionId,
    worktree?.id,
    totalBytes
  ])
  expect(totals).toEqual([
    ["a", "own", 111],
    ["b", "shared", 102],
    ["old", "with-old", 1004],
    ["c", "with-old", 11_008]
  ])
})

const toPair = (estimate: ReturnType<typeof estimateDelete>) =>
  estimate && [estimate.bytes, estimate.isLowerBound]

// Archiving "a" frees only "own", as "b" still uses "shared"; both together free 110. Deleting
// both expects 13, which is "own" plus the histories 1 and 2, marked as a lower bound. "c" frees
// "with-old", whose other session is archived already, but not the unverified "changed"; the
// unmeasured worktree makes it a lower bound. "old" alone gives the 5 of `deleteSuggestion`, not a
// sum of its own.
it.each([
  { selected: ["a"], archive: [10, false], remove: [11, false] },
  { selected: ["a", "b"], archive: [110, false], remove: [13, true] },
  { selected: ["c"], archive: [1000, true], remove: [1008, true] },
  { selected: ["old"], archive: [0, false], remove: [5, false] },
  { selected: ["old", "a"], archive: [10, false], remove: [15, true] },
  { selected: ["unknown"], archive: [0, false], remove: null }
])("estimates what $selected would free", ({ selected, archive, remove }) => {
  expect(toPair(estimateArchive(selected, shared))).toEqual(archive)
  expect(toPair(estimateDeleteSelection(selected, shared))).toEqual(remove)
})

// The three starters form a circle, so the search has to stop at sessions it has seen, and "top"
// is not listed as its own companion. Pinned and working sessions stay, and "of pinned" stays
// because the way to it leads through a pinned one.
it("says which sessions an archive takes along, and ends in a circle", () => {
  const family = aSnapshot({
    sessions: [
      aSession("top", { startedBySessionId: "grandchild" }),
      aSession("child", { startedBySessionId: "top" }),
      aSession("grandchild", { startedBySessionId: "child" }),
      aSession("pinned", { startedBySessionId: "top", pinned: true }),
      aSession("of pinned", { startedBySessionId: "pinned" }),
      aSession("working", { startedBySessionId: "top", isWorking: true }),
      aSession("other")
    ]
  })
  const along = findArchivedAlong(["top"], family).map(({ sessionId }) => sessionId)
  expect(along).toEqual(["child", "grandchild"])
})

// "unknown" has no worktree and drops out. "app/three" is listed as unverified but shown only as
// broken, since broken rules out the other mark.
it("lists what is left over, and what was too large for it", () => {
  const items = leftoverItems(
    aSnapshot({
      worktrees: [
        { ...aWorktree("app/one", [], 1), branch: "fix" },
        { ...aWorktree("app/two", [], 2), managed: false },
        aWorktree("app/three", [], 3)
      ],
      leftoverCleanup: {
        worktreeIds: ["app/one", "app/two", "unknown"],
        unverifiedWorktreeIds: ["app/one", "app/three"],
        brokenWorktreeIds: ["app/three"],
        unknownFolders: [{ id: "app/notes/1", path: "/notes", bytes: 4, unverified: true }]
      }
    })
  )
  const marks = items.map(({ label, kind, unmanaged, unverified, broken }) => [
    label,
    kind,
    { unmanaged, unverified, broken }
  ])
  expect(marks).toEqual([
    ["fix", "worktree", { unmanaged: false, unverified: true, broken: false }],
    ["app/two", "worktree", { unmanaged: true, unverified: false, broken: false }],
    ["app/three", "worktree", { unmanaged: false, unverified: false, broken: true }],
    ["notes/1", "folder", { unmanaged: false, unverified: true, broken: false }]
  ])
  expect(tooLargeNotice([], items)).toBeNull()
  // The first id decides name and `revealId`, here a folder, while `hasWorktree` looks at all of
  // them and finds "app/one". The name is cut after the last slash, "1", unlike the label
  // "notes/1", which is cut after the first.
  expect(tooLargeNotice(["app/notes/1", "app/one"], items)).toEqual({
    name: "1",
    more: 1,
    revealId: "folder:app/notes/1",
    hasWorktree: true
  })
})

it("keeps the notes on what was not counted while it measures again", () => {
  const snapshot = aSnapshot({ measuredAt: 0, skippedEntryCount: 2, notMeasuredCount: 1 })
  const counts = [
    { key: "skipped", count: 2 },
    { key: "not_measured_total", count: 1 }
  ]
  expect(summaryNotes({ status: "refreshing" }, snapshot, 120_000, "en")).toEqual(counts)
  expect(summaryNotes({ status: "idle" }, snapshot, 120_000, "en")).toEqual([
    { key: "updated", since: "2 minutes ago" },
    ...counts
  ])
})

/**
 * A usage known only by when it was measured, which is what `afterRead` compares.
 */
const at = (measuredAt: number, changes: Partial<StorageUsage> = {}): StorageUsage =>
  aUsage(aSnapshot({ measuredAt }), changes)
const ready = (usage: StorageUsage): StorageState => ({ status: "ready", usage, receivedAt: 0 })
/**
 * One hour after zero, well beyond the five minutes after which figures count as old: `at(0)`
 * needs a refresh, `at(now)` does not.
 */
const now = 3_600_000

// In the superseded case nothing is refreshed although the known figures are old, because that
// check comes first. With equal times the known usage wins only if it was updated during the read.
it.each<{ when: string; previous: StorageState; read: StorageUsage; during?: object; is: object }>([
  { when: "it is the first", previous: null, read: at(now), is: { kept: false, refreshes: false } },
  { when: "it is old", previous: null, read: at(0), is: { kept: false, refreshes: true } },
  {
    when: "all was sent anew meanwhile",
    previous: ready(at(0)),
    read: at(now),
    during: { supersededByMain: true },
    is: { kept: true, refreshes: false }
  },
  {
    when: "something newer is known, which is old by now",
    previous: ready(at(2)),
    read: at(1),
    is: { kept: true, refreshes: true }
  },
  {
    when: "the same measurement was updated meanwhile",
    previous: ready(at(now, { status: "refreshing" })),
    read: at(now),
    during: { updatedDuringRead: true },
    is: { kept: true, refreshes: false }
  }
])("takes an answer unless it knows better: $when", ({ previous, read, during, is }) => {
  const { state, shouldRefresh } = afterRead(previous, read, now, during)
  // Kept means the very same object; an equal copy would not count.
  expect({ kept: state === previous, refreshes: shouldRefresh }).toEqual(is)
})

it("shows the last figures until there are new ones, and again after the backend has gone", () => {
  const snapshot: StorageSnapshot = aSnapshot()
  // A scan that has only begun: it has a status but no snapshot, so the earlier one must survive.
  const update = { ...aUsage(null), status: "refreshing" }
  const known = afterEvent(ready(aUsage(snapshot)), { type: "scan", update }, 1)
  expect(known).toMatchObject({ status: "ready", usage: { status: "refreshing", snapshot } })
  const gone = afterEvent(known, { type: "backendGone" }, 2)
  expect(gone).toEqual({ status: "unavailable", message: "The local app server stopped" })
  // The unavailable state holds no figures to keep, so the update is taken as it is and the state
  // is ready again.
  expect(afterEvent(gone, { type: "scan", update }, 3)).toMatchObject({ status: "ready" })
})
