import { DiagramError } from "../DiagramError.ts"

/** One line of a prepared text, without the blanks around it. */
export interface SourceLine {
  readonly text: string
  /** Counts from 1. */
  readonly number: number
  /** How many blanks stood before it. */
  readonly indent: number
  /** As it was written. */
  readonly source: string
}

/** The lines that say something. For the kinds whose grammar goes line by line. */
export function readSourceLines(text: string): readonly SourceLine[] {
  const lines: SourceLine[] = []
  for (const [index, source] of text.split("\n").entries()) {
    const trimmed = source.trim()
    const indent = source.length - source.trimStart().length
    if (trimmed) lines.push({ text: trimmed, number: index + 1, indent, source })
  }
  return lines
}

/** A failure at a line. `sentence` says what is wrong there and ends with a full stop. */
export function errorAt(
  line: SourceLine,
  sentence: string,
  column = line.indent + 1
): DiagramError {
  return new DiagramError(`Line ${line.number}: ${sentence}\n${line.source}`, "syntax", {
    line: line.number,
    column,
    snippet: line.source
  })
}
