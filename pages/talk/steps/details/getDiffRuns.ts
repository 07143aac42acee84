import { splitLines } from "../lineChanges.ts"

/** Neighbouring lines of one sort. */
export interface DiffRun {
  readonly kind: "same" | "removed" | "added"
  readonly lines: readonly string[]
}

/** An edit as people read it: what it left alone at its beginning and end stands only once. */
export function getDiffRuns(removed: string, added: string): readonly DiffRun[] {
  const before = splitLines(removed)
  const after = splitLines(added)
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && before[start] === after[start]) start++
  let end = 0
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++
  const runs: readonly DiffRun[] = [
    { kind: "same", lines: before.slice(0, start) },
    { kind: "removed", lines: before.slice(start, before.length - end) },
    { kind: "added", lines: after.slice(start, after.length - end) },
    { kind: "same", lines: before.slice(before.length - end) }
  ]
  return runs.filter(({ lines }) => lines.length > 0)
}
