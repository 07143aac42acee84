import { structuredPatch } from "diff"
import type { DifferenceQuestion } from "#shared/records/knowledge/difference.ts"
import type { TimeLimit } from "./TimeLimit.ts"

export interface PatchLine {
  /** With its line break, which the last one of a file may lack. */
  readonly content: string
  readonly type: "unchanged" | "removed" | "added"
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
  const patch = structuredPatch("", "", oldContent, newContent, "", "", {
    context: Number.MAX_SAFE_INTEGER,
    ignoreWhitespace: true,
    timeout
  })
  if (!patch) return null
  if (patch.hunks.length === 0) {
    return newContent === "" ? [] : [{ content: newContent, type: "unchanged" }]
  }
  const lines: PatchLine[] = []
  for (const line of patch.hunks.flatMap((hunk) => hunk.lines)) {
    const last = lines.at(-1)
    // "\ No newline at end of file" is about the line before it.
    if (line.startsWith("\\")) {
      if (last) lines[lines.length - 1] = { ...last, content: last.content.replace(/\n$/, "") }
    } else {
      const type = line.startsWith("+") ? "added" : line.startsWith("-") ? "removed" : "unchanged"
      lines.push({ content: `${line.slice(1)}\n`, type })
    }
  }
  return lines
}
