import { Option, Schema } from "effect"
import type { ContentMatch } from "#shared/desktop/modules/index.ts"

/** In UTF-16 units. */
const MAX_PREVIEW = 250
/** What is left of a long line before its first match. */
const LEAD = 40

/** What is no UTF-8 comes as "bytes", in base64. */
const Text = Schema.Union([
  Schema.Struct({ text: Schema.String }),
  Schema.Struct({ bytes: Schema.String })
])

const Match = Schema.Struct({
  type: Schema.Literal("match"),
  data: Schema.Struct({
    path: Text,
    lines: Text,
    line_number: Schema.Int,
    /** In bytes of the line. */
    submatches: Schema.Array(Schema.Struct({ start: Schema.Int, end: Schema.Int }))
  })
})
const decodeMatch = Schema.decodeUnknownOption(Schema.fromJsonString(Match))

/** Reads one line of the program's output. Null for lines that tell of no match that could be shown. */
export function readMatch(output: string): ContentMatch | null {
  const match = Option.getOrNull(decodeMatch(output))
  if (!match || !("text" in match.data.path)) return null
  const { path, lines, line_number: lineNumber, submatches } = match.data
  const bytes = "text" in lines ? Buffer.from(lines.text) : Buffer.from(lines.bytes, "base64")
  const found = toUnits(bytes, submatches)
  const [first] = found
  if (!first) return null
  const line = bytes.toString().replace(/\r?\n$/, "")
  const from = previewStart(line, first.start)
  const preview = line.slice(from, from + MAX_PREVIEW)
  return {
    path: path.text,
    line: lineNumber,
    startColumn: first.start + 1,
    endColumn: first.end + 1,
    preview: preview.toWellFormed(),
    ranges: found
      .map(({ start, end }) => ({
        start: start - from,
        end: Math.min(end - from, preview.length)
      }))
      .filter(({ start, end }) => start < end)
  }
}

/** Without the indent; of a long line, shortly before the match. */
function previewStart(line: string, matchStart: number): number {
  const indent = line.length - line.trimStart().length
  const isNear = matchStart < MAX_PREVIEW / 2
  return isNear ? Math.min(indent, matchStart) : Math.max(indent, matchStart - LEAD)
}

interface Range {
  readonly start: number
  readonly end: number
}

/** From bytes to UTF-16 units, in one pass over the line. */
function toUnits(bytes: Buffer, ranges: readonly Range[]): readonly Range[] {
  let byte = 0
  let unit = 0
  const unitAt = (next: number): number => {
    unit += bytes.toString("utf8", byte, next).length
    byte = next
    return unit
  }
  return ranges.map(({ start, end }) => ({ start: unitAt(start), end: unitAt(end) }))
}
