import type { SourceEdit } from "./SourceEdit.ts"

const isBlank = (character: string | undefined): boolean => character === " " || character === "\t"
const isBreak = (character: string | undefined): boolean => character === "\n" || character === "\r"

/**
 * Takes the blanks out of comma-separated lines that mean nothing: at the start and the end of a line. Those
 * around commas and in quotes stay, and so do those before a line's empty first field. Each removal is added
 * to the edits.
 */
export function trimCsvBody(text: string, edits: SourceEdit[]): string {
  const end = text.trimEnd().length
  let last = text.length
  while (last > end && isBlank(text[last - 1])) last--
  let kept = ""
  let from = 0
  let isQuoted = false
  for (let at = 0; at < last; at++) {
    // Two quotes in a row close a field and open it again.
    if (text[at] === '"') isQuoted = !isQuoted
    if (isQuoted || !isBlank(text[at])) continue
    const start = at
    while (at + 1 < last && isBlank(text[at + 1])) at++
    const [before, after] = [text[start - 1], text[at + 1]]
    const isIndent = isBreak(before) && after !== ","
    if (start !== 0 && !isBreak(after) && !isIndent) continue
    kept += text.slice(from, start)
    from = at + 1
    edits.push([start, at + 1, 0])
  }
  kept += text.slice(from, last)
  if (last < text.length) edits.push([last, text.length, 0])
  return kept
}
