/**
 * The words of an input, line by line. Without a delimiter, quotes and backslashes keep blanks in a word,
 * as in a shell. Null when there are too many.
 */
export function splitXargsInput(
  input: string,
  {
    delimiter,
    isByLine,
    maxWords
  }: {
    readonly delimiter: string | null
    /** Only the end of a line ends a word. */
    readonly isByLine: boolean
    readonly maxWords: number
  }
): readonly (readonly string[])[] | null {
  if (delimiter !== null) {
    const words = input.split(unescapeDelimiter(delimiter), maxWords + 1)
    if (words.length > maxWords) return null
    if (words.at(-1) === "") words.pop()
    return words.map((word) => [word])
  }

  const lines: string[][] = []
  let line: string[] = []
  let word: string | null = null
  let pieces = 0
  for (const { 0: piece, groups } of input.matchAll(PIECES)) {
    const { blanks, quoted, escaped, open } = groups ?? {}
    if (++pieces > 2 * maxWords) return null
    if (open !== undefined) throw new Error(`unmatched ${open === "'" ? "single" : "double"} quote`)
    if (piece === "\n") {
      if (word !== null) line.push(word)
      if (line.length > 0) lines.push(line)
      line = []
      word = null
    } else if (blanks !== undefined) {
      if (isByLine) word = word === null ? null : word + blanks
      else if (word !== null) {
        line.push(word)
        word = null
      }
    } else {
      word = (word ?? "") + (quoted?.slice(1, -1) ?? escaped ?? piece)
    }
  }
  if (word !== null) line.push(word)
  if (line.length > 0) lines.push(line)
  return lines
}

const PIECES =
  /\n|(?<blanks>[ \t\v\f\r]+)|(?<quoted>'[^'\n]*'|"[^"\n]*")|\\(?<escaped>[^])|(?<open>['"])|[^ \t\v\f\r\n'"\\]+|\\$/g

function unescapeDelimiter(delimiter: string): string {
  const known: Readonly<Record<string, string>> = {
    "\\n": "\n",
    "\\t": "\t",
    "\\r": "\r",
    "\\0": "\0",
    "\\\\": "\\"
  }
  return known[delimiter] ?? delimiter
}
