/*
 * Filters entries by the typed words, puts them on four piles by their placing and makes groups of
 * these; a second way through the entries sums up what waits. It works for any type of entry,
 * because the caller's `factsOf` tells the few facts that matter. The current time is an argument
 * as well, so nothing here reads the clock.
 */
import { startOfDay, toInboxDay, type InboxDay } from "./days.ts"
import type { Placing } from "./placingOf.ts"

export interface EntryFacts {
  readonly placing: Placing
  readonly createdAt: number
  readonly searchText: string
}

export type GroupHead =
  | { readonly kind: "waiting" }
  /** `backAt` is when the first one comes back. */
  | { readonly kind: "later"; readonly backAt: number }
  | { readonly kind: "notices" }
  | { readonly kind: "day"; readonly day: InboxDay }

export interface InboxGroupOf<Entry> {
  readonly key: string
  readonly head: GroupHead
  readonly entries: readonly Entry[]
}

export interface InboxQuery {
  /** What was typed. Every word must be found. */
  readonly words: string
  readonly now: number
}

/** What waits, what comes back, what is told, then what is settled, day by day. Empty groups stay away. */
export function toGroupsOf<Entry>(
  entries: readonly Entry[],
  factsOf: (entry: Entry) => EntryFacts,
  { words, now }: InboxQuery
): readonly InboxGroupOf<Entry>[] {
  const isMatch = createMatcher(words)
  const waiting: Timed<Entry>[] = []
  const later: Timed<Entry>[] = []
  const notices: Timed<Entry>[] = []
  const settled: Timed<Entry>[] = []
  for (const entry of entries) {
    const { placing, createdAt, searchText } = factsOf(entry)
    if (!isMatch(searchText)) continue
    // What `at` means depends on the pile: when the entry comes back, when it was settled, or when
    // it was created. Any placing without a branch of its own lands in `waiting`.
    if (placing.kind === "later") later.push({ entry, at: placing.until })
    else if (placing.kind === "settled") settled.push({ entry, at: placing.at })
    else (placing.kind === "notice" ? notices : waiting).push({ entry, at: createdAt })
  }
  // Soonest first, unlike the other piles, so the first one also gives the head its `backAt`. The
  // 0 is used only for an empty pile, whose group is filtered out below.
  const comingBack = later.toSorted((one, other) => one.at - other.at)
  const groups: InboxGroupOf<Entry>[] = [
    { key: "waiting", head: { kind: "waiting" }, entries: newestFirst(waiting) },
    {
      key: "later",
      head: { kind: "later", backAt: comingBack[0]?.at ?? 0 },
      entries: comingBack.map(({ entry }) => entry)
    },
    { key: "notices", head: { kind: "notices" }, entries: newestFirst(notices) },
    ...byDay(settled, now)
  ]
  return groups.filter((group) => group.entries.length > 0)
}

export interface Timed<Entry> {
  readonly entry: Entry
  readonly at: number
}

export function byDay<Entry>(
  settled: readonly Timed<Entry>[],
  now: number
): readonly InboxGroupOf<Entry>[] {
  // Grouped by local midnight: entries settled at 23:50 and at 00:10 are twenty minutes apart but
  // fall on two days.
  const days = Map.groupBy(settled, ({ at }) => startOfDay(at))
  // The latest day comes first. The key is made from the day itself, so it stays the same when
  // "today" becomes "yesterday".
  return [...days]
    .toSorted(([one], [other]) => other - one)
    .map(([day, ofDay]) => ({
      key: `day-${day}`,
      head: { kind: "day", day: toInboxDay(day, now) },
      entries: newestFirst(ofDay)
    }))
}

export type InboxSummary =
  | { readonly kind: "clear" }
  | { readonly kind: "waiting"; readonly count: number; readonly oldestAt: number }

export function toSummaryOf<Entry>(
  entries: readonly Entry[],
  factsOf: (entry: Entry) => Pick<EntryFacts, "placing" | "createdAt">
): InboxSummary {
  // Waiting entries created at 500 and at 200 give a count of 2 and an `oldestAt` of 200. With
  // none, the Infinity never gets out, as the result is "clear".
  let count = 0
  let oldestAt = Infinity
  for (const entry of entries) {
    const { placing, createdAt } = factsOf(entry)
    if (placing.kind !== "waiting") continue
    count++
    oldestAt = Math.min(oldestAt, createdAt)
  }
  return count === 0 ? { kind: "clear" } : { kind: "waiting", count, oldestAt }
}

/**
 * The sort makes a copy and is stable: entries with the same time keep the order they came in.
 */
const newestFirst = <Entry>(entries: readonly Timed<Entry>[]): readonly Entry[] =>
  entries.toSorted((one, other) => other.at - one.at).map(({ entry }) => entry)

function createMatcher(words: string): (text: string) => boolean {
  // " Shop  fix" becomes "shop" and "fix". Each may stand anywhere in the text, in any order or
  // inside a longer word; if nothing but spaces was typed, everything matches.
  const wanted = words.toLocaleLowerCase().split(/\s+/).filter(Boolean)
  if (wanted.length === 0) return () => true
  return (text) => {
    const searched = text.toLocaleLowerCase()
    return wanted.every((word) => searched.includes(word))
  }
}
