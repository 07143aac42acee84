import type { CatchUp } from "./catchUp.ts"
import { entryRow, newLineOf } from "./readRows.ts"
import type { ThreadEntry } from "./Wake.ts"

export const NEW_LINE_ID = "new-line"

/** Puts a line where reading ended at that time, and below it what was missed since. */
export function withNewLine(
  entries: readonly ThreadEntry[],
  seenAt: number,
  catchUp: CatchUp | null
): readonly ThreadEntry[] {
  const line = newLineOf(entries.map(entryRow), seenAt)
  if (!line) return entries
  const at = entries.findIndex(({ id }) => id === line.rowId)
  const before = entries[at]!
  const day = line.onDay && before.kind === "time_mark" ? before.at : null
  return [
    ...entries.slice(0, at),
    newLineEntry(before, day),
    ...(catchUp ? [catchUpEntry(catchUp)] : []),
    ...entries.slice(line.onDay ? at + 1 : at)
  ]
}

/** The same ones each time: what draws them compares. */
const knownLines = new WeakMap<ThreadEntry, ThreadEntry>()
const knownCatchUps = new WeakMap<CatchUp, ThreadEntry>()

function newLineEntry(before: ThreadEntry, day: number | null): ThreadEntry {
  const entry = knownLines.get(before) ?? { kind: "new_line", id: NEW_LINE_ID, day }
  knownLines.set(before, entry)
  return entry
}

function catchUpEntry(catchUp: CatchUp): ThreadEntry {
  const entry = knownCatchUps.get(catchUp) ?? { kind: "catch_up", id: "catch-up", catchUp }
  knownCatchUps.set(catchUp, entry)
  return entry
}

export interface NewBelow {
  readonly count: number
  /** Of the first of them. */
  readonly rowId: string | null
}

/** What has come since `readTo`, and begins behind the block with that index. */
export function countNewBelow(
  entries: readonly ThreadEntry[],
  lastInView: number,
  readTo: number | null
): NewBelow {
  let [count, rowId]: [number, string | null] = [0, null]
  for (let index = lastInView + 1; index < entries.length; index++) {
    if (!isNewSince(entries[index]!, readTo)) continue
    count++
    rowId ??= entries[index]!.id
  }
  return { count, rowId }
}

export function isNewSince(entry: ThreadEntry, readTo: number | null): boolean {
  const { kind, at } = entryRow(entry)
  return kind === "for_user" && at !== null && at > (readTo ?? 0)
}
