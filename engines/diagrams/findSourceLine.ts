import type { DiagramError } from "./DiagramError.ts"

const frontMatterLine = /^\s*---\s*$/

/**
 * Tells a host that shows a source which of its lines a failure is about, from 1 on. What was taken off the
 * front of the source is not counted in the failure's own line.
 */
export function findSourceLine(sourceLines: readonly string[], error: DiagramError): number {
  const { line } = error
  if (line < 1) return line
  const snippet = (error.snippet.split("\n")[0] ?? "").trimEnd()
  const holds = (index: number) => snippet !== "" && sourceLines[index]?.trimEnd() === snippet
  const index = getParsedLineSourceIndexes(sourceLines)[line - 1]
  if (index !== undefined && (snippet === "" || holds(index))) return index + 1
  for (let later = line - 1; later < sourceLines.length; later++) if (holds(later)) return later + 1
  return index === undefined ? line : index + 1
}

/** The source's line for each line of the parsed text. Only front matter is missing there. */
function getParsedLineSourceIndexes(sourceLines: readonly string[]): readonly number[] {
  const indexes = [...sourceLines.keys()]
  const start = sourceLines.findIndex((line) => line.trim())
  if (!frontMatterLine.test(sourceLines[start] ?? "")) return indexes
  const end = sourceLines.findIndex((line, index) => index > start && frontMatterLine.test(line))
  if (end < 0) return indexes
  // Blank lines after the block go with it.
  const first = sourceLines.findIndex((line, index) => index > end && line !== "")
  return first < 0 ? [] : indexes.slice(first)
}
