import type { TextEditingSession } from "./TextEditingSession.ts"

/** How a change came about. */
export type InputKind = "typing" | "composition" | "isolated"

/** Enough to come back to. */
export type DraftSnapshot = Pick<TextEditingSession, "text" | "draftRuns" | "anchor" | "focus">

export type HistoryGroup =
  | { readonly kind: "composition"; readonly startedAt: number }
  | {
      readonly kind: "insert" | "delete"
      /** In the text after an insert, and before a deletion. */
      readonly start: number
      readonly end: number
      /** When the group began, on a clock that only goes on. */
      readonly startedAt: number
    }

export interface DraftHistory {
  /** Before each step, the oldest first. */
  readonly past: readonly DraftSnapshot[]
  readonly future: readonly DraftSnapshot[]
  /** What the next change may join. */
  readonly group: HistoryGroup | null
}

export interface HistoryInput {
  readonly kind: InputKind
  readonly before: string
  readonly after: string
  readonly recordedAt: number
}

const MOST_STEPS = 100

/** Whoever types without a pause takes back some words at a time, not a page. */
const DRAFT_HISTORY_GROUP_DURATION_MS = 1500

export const emptyDraftHistory = (): DraftHistory => ({ past: [], future: [], group: null })

export const closeDraftHistoryGroup = (history: DraftHistory): DraftHistory =>
  history.group ? { ...history, group: null } : history

export function recordDraftHistory(
  { past, group }: DraftHistory,
  { text, draftRuns, anchor, focus }: DraftSnapshot,
  input: HistoryInput
): DraftHistory {
  const own = historyGroupFor(input)
  const joined = group && own && joinHistoryGroups(group, own)
  const before = { text, draftRuns, anchor, focus }
  return {
    past: joined ? past : [...past, before].slice(-MOST_STEPS),
    future: [],
    group: joined ?? own
  }
}

export function historyGroupFor(input: HistoryInput): HistoryGroup | null {
  const { kind, before, after, recordedAt: startedAt } = input
  if (kind === "isolated") return null
  if (kind === "composition") return { kind, startedAt }
  const change = textChangeBetween(before, after)
  return change && { ...change, startedAt }
}

/** Null for a replacement, and where nothing has changed. */
export function textChangeBetween(before: string, after: string) {
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && before[start] === after[start]) start++
  let same = 0
  while (same < shorter - start && before.at(-1 - same) === after.at(-1 - same)) same++
  const removedEnd = before.length - same
  const insertedEnd = after.length - same
  if (removedEnd === start && insertedEnd > start) {
    return { kind: "insert", start, end: insertedEnd } as const
  }
  if (insertedEnd === start && removedEnd > start) {
    return { kind: "delete", start, end: removedEnd } as const
  }
  return null
}

/** Null when the next one is a step of its own. */
export function joinHistoryGroups(previous: HistoryGroup, next: HistoryGroup): HistoryGroup | null {
  const { startedAt } = previous
  if (previous.kind === "composition" || next.kind === "composition") {
    return previous.kind === next.kind ? { ...next, startedAt } : null
  }
  const isLater = next.startedAt >= startedAt && !isOver(previous, next.startedAt)
  if (previous.kind !== next.kind || !isLater) return null
  const goesOn =
    next.kind === "insert"
      ? next.start === previous.end
      : next.end === previous.start || next.start === previous.start
  return goesOn ? { ...next, startedAt } : null
}

const isOver = ({ startedAt }: HistoryGroup, now: number): boolean =>
  now - startedAt > DRAFT_HISTORY_GROUP_DURATION_MS

/** Some people compose every word: what they have written for a while is one step, and not all of it. */
export const endComposition = (history: DraftHistory, now: number): DraftHistory =>
  history.group && isOver(history.group, now) ? closeDraftHistoryGroup(history) : history
