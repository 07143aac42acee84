/** A block that later lines belong to, until one closes it. `closingLine` would. */
export type OpenFence =
  | {
      readonly kind: "code"
      readonly marker: "`" | "~"
      readonly markerLength: number
      readonly closingLine: string
    }
  | { readonly kind: "math"; readonly closingLine: string }

/** The block that is open after a line. */
export function updateOpenFence(openFence: OpenFence | null, line: string): OpenFence | null {
  // Inside a block nothing else can open, so a "$$" among code is only code.
  if (!openFence) return readOpeningFence(line)
  const isClosed = openFence.kind === "code" ? isClosedBy(line, openFence) : line.trim() === "$$"
  return isClosed ? null : openFence
}

function isClosedBy(
  line: string,
  { marker, markerLength }: Extract<OpenFence, { kind: "code" }>
): boolean {
  // Text behind the run gives no match, so "``` js" closes nothing.
  const run = /^\s{0,3}(`+|~+)\s*$/.exec(line)?.[1]
  return run !== undefined && run.startsWith(marker) && run.length >= markerLength
}

function readOpeningFence(line: string): OpenFence | null {
  // The first item is the whole match, with its indent but without the language: " ````js" gives "
  // ````", which is long enough to close the block.
  const [closingLine, run] = /^\s{0,3}(`{3,}|~{3,})/.exec(line) ?? []
  if (closingLine !== undefined && run !== undefined) {
    const marker = run.startsWith("~") ? "~" : "`"
    return { kind: "code", marker, markerLength: run.length, closingLine }
  }
  // Only a "$$" alone on its line opens a block.
  const math = /^(\s{0,3}\$\$)\s*$/.exec(line)?.[1]
  return math === undefined ? null : { kind: "math", closingLine: math }
}
