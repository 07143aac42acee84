import { DiagramError } from "../DiagramError.ts"

/** A text that is easier to parse than its source, and where its parts come from. */
export interface RewrittenSource {
  readonly text: string
  /** For each line, from 1 on, the index of the source's line. */
  readonly lines: ReadonlyMap<number, number>
  /** For each line the offset in the source's line of each of its columns, from 0 on. */
  readonly columns: ReadonlyMap<number, readonly number[]>
}

/** Parses a rewritten source. What fails there is told as a failure of the source itself. */
export function parseRewritten<Model>(
  source: string,
  rewrite: (source: string) => RewrittenSource,
  parse: (text: string) => Model
): Model {
  const rewritten = rewrite(source)
  try {
    return parse(rewritten.text)
  } catch (error) {
    throw rewritten.text === source ? error : mapError(error, source, rewritten)
  }
}

function mapError(error: unknown, source: string, { lines, columns }: RewrittenSource): unknown {
  if (!(error instanceof DiagramError)) return error
  const index = lines.get(error.line)
  if (index === undefined) return error
  const snippet = source.split("\n")[index] ?? ""
  const column = Math.max(0, error.column - 1)
  const offset = columns.get(error.line)?.[column] ?? column
  const line = index + 1
  const [first = "", ...rest] = error.message.split("\n")
  const sentence = first.replaceAll(new RegExp(`\\bline ${error.line}\\b`, "gi"), (found) =>
    found.replace(/\d+$/, String(line))
  )
  const shown = rest.join("\n")
  // As a function, since a "$" in the source would mean something in a replacement.
  const more = error.snippet ? shown.replace(error.snippet, () => snippet) : shown
  return new DiagramError(rest.length > 0 ? `${sentence}\n${more}` : sentence, error.code, {
    ...(error.type !== undefined && { type: error.type }),
    line,
    column: error.column === 0 ? 0 : offset + 1,
    snippet: error.snippet ? snippet : ""
  })
}
