import { countLines } from "./textLines.ts"

/** How many lines lie between what two texts have in common at their start and at their end. */
export function changedLineCount(before: string, after: string): number {
  const [linesBefore, linesAfter] = [countLines(before), countLines(after)]
  const unchanged = Math.min(
    countLeadingCommonLines(before, after) + countTrailingCommonLines(before, after),
    linesBefore,
    linesAfter
  )
  return Math.max(linesBefore, linesAfter) - unchanged
}

function countLeadingCommonLines(before: string, after: string): number {
  const shorter = Math.min(before.length, after.length)
  let lines = 0
  for (let at = 0; at < shorter && before[at] === after[at]; at++) if (before[at] === "\n") lines++
  return lines
}

function countTrailingCommonLines(before: string, after: string): number {
  const shorter = Math.min(before.length, after.length)
  let lines = 0
  let length = 0
  while (length < shorter && before.at(-1 - length) === after.at(-1 - length)) {
    // The last line break ends a line, and starts none.
    if (length > 0 && before.at(-1 - length) === "\n") lines++
    length++
  }
  if (length === 0) return 0
  const startsLine = (text: string): boolean =>
    length === text.length || text.at(-1 - length) === "\n"
  return startsLine(before) && startsLine(after) ? lines + 1 : lines
}
