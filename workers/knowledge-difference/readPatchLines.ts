import { diffArrays } from "diff"
import type { DifferenceQuestion } from "#shared/records/knowledge/difference.ts"
import type { TimeLimit } from "./TimeLimit.ts"

export interface PatchLine {
  /** With its line break, which the last one of a file may lack. */
  readonly content: string
  readonly type: "unchanged" | "removed" | "added"
  /** How an unchanged line was written before: only its white space may differ. */
  readonly oldContent?: string
}

/** All lines of both texts. Null when the comparison did not end in time. */
export function readPatchLines({
  oldContent,
  newContent,
  limit
}: Pick<DifferenceQuestion, "oldContent" | "newContent"> & {
  readonly limit: TimeLimit
}): readonly PatchLine[] | null {
  const timeout = limit.left
  if (timeout === null) return null
  const oldLines = splitLines(oldContent)
  const newLines = splitLines(newContent)
  const changes = diffArrays(oldLines.map(collapse), newLines.map(collapse), { timeout })
  if (!changes) return null
  const old = oldLines.values()
  const now = newLines.values()
  return changes.flatMap(({ removed, added, count }) =>
    Array.from({ length: count }, (): PatchLine => {
      if (removed) return { type: "removed", content: old.next().value! }
      if (added) return { type: "added", content: now.next().value! }
      return { type: "unchanged", content: now.next().value!, oldContent: old.next().value! }
    })
  )
}

const splitLines = (text: string): readonly string[] => text.match(/[^\n]*\n|[^\n]+$/g) ?? []

const collapse = (line: string): string => line.trim().replace(/\s+/g, " ")
