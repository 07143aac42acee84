import { LINE_SUFFIX, parseLineFragment } from "./lineNotation.ts"
import { toLines, type FileLines } from "./toLines.ts"

export interface FileLocation {
  /** Of a file, without the place in it. */
  readonly url: URL
  readonly lines: FileLines | null
}

/**
 * The files that an address may mean, to be tried in this order: a file's name can end like a place
 * in it.
 */
export function pathLocations(url: URL): readonly FileLocation[] {
  const lines = parseLineFragment(url.hash)
  const literal = new URL(url)
  if (lines) literal.hash = ""
  const suffix = LINE_SUFFIX.exec(literal.pathname)
  const suffixLines = suffix && toLines(suffix[1] ?? "", suffix[2], suffix[3])
  if (!suffixLines) return [{ url: literal, lines }]
  const stripped = new URL(literal)
  stripped.pathname = literal.pathname.slice(0, suffix.index)
  return [
    { url: literal, lines },
    { url: stripped, lines: lines ?? suffixLines }
  ]
}
