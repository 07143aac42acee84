import { calendarDaysBack, type TimeStyle } from "../../../parts/schedules/index.ts"
import type { QuietSubject, ThreadEntry, Wake, WakeEntry } from "./Wake.ts"
import { hasQuietOutcome, isSameList, routineOf, usedAppOf } from "./wakes.ts"

/** Fewer runs are shorter to read than a line that folds them. */
export const FOLD_FROM = 3

/** Each piece of an answer comes with all blocks before it: they are looked at once. */
const quietSubjects = new WeakMap<ThreadEntry, QuietSubject | null>()

function quietSubjectOf(entry: ThreadEntry): QuietSubject | null {
  if (entry.kind !== "wake") return null
  const known = quietSubjects.get(entry)
  if (known !== undefined) return known
  const { wake } = entry
  const app = usedAppOf(wake)
  const routine = routineOf(wake)
  const subject: QuietSubject | null =
    app !== null
      ? { kind: "app", name: app }
      : routine !== null && hasQuietOutcome(wake)
        ? { kind: "routine", name: routine }
        : null
  quietSubjects.set(entry, subject)
  return subject
}

/** Runs of one routine in a row without news become one entry, and so do uses of one app. None spans `splitBefore`. */
export const foldQuietRuns = (
  entries: readonly ThreadEntry[],
  splitBefore: string | null
): readonly ThreadEntry[] => foldRuns(entries, splitBefore, quietSubjectOf)

/** What somebody has done in an app takes no more room for that, also while they read. */
export const foldAppRuns = (entries: readonly ThreadEntry[]): readonly ThreadEntry[] =>
  foldRuns(entries, null, (entry) => {
    const subject = quietSubjectOf(entry)
    return subject?.kind === "app" ? subject : null
  })

function foldRuns(
  entries: readonly ThreadEntry[],
  splitBefore: string | null,
  subjectOf: (entry: ThreadEntry) => QuietSubject | null
): readonly ThreadEntry[] {
  const folded: ThreadEntry[] = []
  let open: { readonly of: QuietSubject; readonly runs: WakeEntry[] } | null = null
  const close = (): void => {
    if (!open) return
    const { of, runs } = open
    if (runs.length < FOLD_FROM) folded.push(...runs)
    else folded.push(foldedRuns(of, runs))
    open = null
  }
  for (const entry of entries) {
    const of = subjectOf(entry)
    const isMore =
      open !== null &&
      open.of.kind === of?.kind &&
      open.of.name === of.name &&
      entry.id !== splitBefore
    if (!isMore) close()
    if (entry.kind !== "wake" || of === null) folded.push(entry)
    else {
      open ??= { of, runs: [] }
      open.runs.push(entry)
    }
  }
  close()
  return folded
}

type QuietRuns = Extract<ThreadEntry, { readonly kind: "quiet_runs" }>
/** By the first of their runs: the same ones as long as there is no further run. */
const knownRuns = new WeakMap<WakeEntry, QuietRuns>()

function foldedRuns(of: QuietSubject, runs: readonly WakeEntry[]): QuietRuns {
  const first = runs[0]!
  const known = knownRuns.get(first)
  if (known && isSameList(known.runs, runs)) return known
  const folded: QuietRuns = { kind: "quiet_runs", id: `quiet:${first.id}`, of, runs }
  knownRuns.set(first, folded)
  return folded
}

/** When a block began. Null for what has no time of its own. */
export function blockStart(entry: ThreadEntry): number | null {
  switch (entry.kind) {
    case "time_mark":
      return entry.at
    case "wake":
    case "ended": {
      const { steps, at } = entry.wake
      const times = [at, ...steps.map((step) => step.at)].filter((time) => time !== null)
      return times.length === 0 ? null : Math.min(...times)
    }
    case "item":
      return "at" in entry.item ? entry.item.at : null
    default:
      return null
  }
}

/** By which a block is sorted into its day. */
export function timeOf(entry: ThreadEntry): number | null {
  if (entry.kind === "ask") return entry.item.createdAt
  if (entry.kind === "quiet_runs") return entry.runs[0]!.wake.at
  return entry.kind === "wake" || entry.kind === "ended" ? entry.wake.at : blockStart(entry)
}

/** Each new day begins with a mark. */
export function withDayMarks(
  entries: readonly ThreadEntry[],
  style: TimeStyle
): readonly ThreadEntry[] {
  const marked: ThreadEntry[] = []
  let last: number | null = null
  for (const entry of entries) {
    const { at, day } = dayOf(entry, style)
    if (at !== null && day !== last) marked.push(dayMarkOf(entry, at))
    last = day ?? last
    marked.push(entry)
  }
  return marked
}

interface DayOfEntry {
  readonly style: TimeStyle
  readonly at: number | null
  /** Counted from any day, the same for all entries. */
  readonly day: number | null
}

const knownDays = new WeakMap<ThreadEntry, DayOfEntry>()

function dayOf(entry: ThreadEntry, style: TimeStyle): DayOfEntry {
  const known = knownDays.get(entry)
  if (known?.style === style) return known
  const at = timeOf(entry)
  const found = { style, at, day: at === null ? null : calendarDaysBack(0, at, style) }
  knownDays.set(entry, found)
  return found
}

const knownMarks = new WeakMap<ThreadEntry, ThreadEntry>()

function dayMarkOf(entry: ThreadEntry, at: number): ThreadEntry {
  const mark = knownMarks.get(entry) ?? { kind: "time_mark", id: `mark:${entry.id}`, at }
  knownMarks.set(entry, mark)
  return mark
}

/** When the bot last did something there. */
export function latestOfWake({ at, steps, laterSteps, replies, failure }: Wake): number | null {
  const times = [at, failure?.at, ...[...steps, ...laterSteps, ...replies].map((part) => part.at)]
  return latestOf(times)
}

/** When it last said something: only that can be read while it goes on. */
export const latestWordsOf = ({ at, replies }: Wake): number | null =>
  latestOf([...replies.filter(({ text }) => text !== "").map((reply) => reply.at), at])

export const latestOf = (times: readonly (number | null | undefined)[]): number | null => {
  const known = times.filter((time) => typeof time === "number")
  return known.length === 0 ? null : Math.max(...known)
}
