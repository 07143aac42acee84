/*
 * Trims the text before the flows are read and records where each remaining character stood, so
 * that positions in the trimmed text lead back to the source.
 */
import { parseRewritten, type RewrittenSource } from "../../source/parseRewritten.ts"
import type { SourceEdit } from "../../source/SourceEdit.ts"
import { trimCsvBody } from "../../source/trimCsvBody.ts"
import { parseFlows, type Flow } from "./parseFlows.ts"

/** Reads lines of comma-separated values, which may be indented. */
export const parseRewrittenDiagram = (source: string): readonly Flow[] =>
  parseRewritten(source, trimLines, parseFlows)

function trimLines(source: string): RewrittenSource {
  const edits: SourceEdit[] = []
  const text = trimCsvBody(source, edits)
  const lines = new Map<number, number>()
  const columns = new Map<number, readonly number[]>()
  let line = 0
  let lineStart = 0
  let next = 0
  let offsets: number[] = []
  for (let at = 0; at <= source.length; at++) {
    // Edits must come in source order, as just the next one is compared. With "  a,b" and a cut
    // from 0 to 2, the offsets become 2, 3, 4, 5, the last for the line's end.
    const edit = edits[next]
    if (edit && at === edit[0]) {
      at = edit[1]
      next++
    }
    offsets.push(at - lineStart)
    if (at < source.length && source[at] !== "\n") continue
    lines.set(line + 1, line)
    columns.set(line + 1, offsets)
    offsets = []
    line++
    lineStart = at + 1
  }
  return { text, lines, columns }
}
